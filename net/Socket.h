#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "host/WebSocket.h"

namespace korvalt {

// One connection to a server that both sides may speak on, as host::WebSocket tells. Tests put a scripted
// server in its place.
class Socket {
public:
    virtual ~Socket() = default;
    virtual void sendText(std::string text) = 0;
    virtual void sendBinary(std::string bytes) = 0;
};

using SocketMaker = std::function<std::unique_ptr<Socket>(const std::string& address, SocketEvents events)>;

}  // namespace korvalt
