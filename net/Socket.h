#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace korvalt {

// Called on the main thread. After closed or failed nothing follows.
struct SocketEvents {
    std::function<void()> opened;
    std::function<void(std::string_view frame)> received;
    std::function<void()> closed;  // by the server
    std::function<void(const std::string& reason)> failed;
};

// One connection to a server that both sides may speak on. Destroying it closes it, and nothing is called any
// more, also from inside one of its own callbacks. Tests put a scripted server in its place.
class Socket {
public:
    virtual ~Socket() = default;
    virtual void sendText(std::string text) = 0;
    virtual void sendBinary(std::string bytes) = 0;
};

using SocketMaker = std::function<std::unique_ptr<Socket>(const std::string& address, SocketEvents events)>;

}  // namespace korvalt
