#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace korvalt {

// One WebSocket to the game server. Letting go closes it, and it then says nothing any more.
class Socket {
public:
    virtual ~Socket() = default;
    virtual void sendText(std::string_view text) = 0;
    virtual void sendBinary(std::string_view bytes) = 0;
};

struct SocketEvents {
    std::function<void()> opened;
    std::function<void(std::string frame)> received;
    std::function<void(const char* reason)> lost;  // "socketClose" or "socketError"
};

// Opens a socket to an address such as "ws://127.0.0.1:8080". Tests put a scripted server in its place.
using SocketMaker = std::function<std::unique_ptr<Socket>(const std::string& address, SocketEvents events)>;

}  // namespace korvalt
