#pragma once

#include <functional>
#include <memory>
#include <string>

#include "host/WebSocket.h"

namespace korvalt {

// A host::WebSocket; tests put a scripted server in its place.
class Socket {
public:
    virtual ~Socket() = default;
    virtual void sendText(std::string text) = 0;
    virtual void sendBinary(std::string bytes) = 0;
};

using SocketEvents = host::WebSocket::Events;
using SocketMaker = std::function<std::unique_ptr<Socket>(const std::string& address, SocketEvents events)>;

std::unique_ptr<Socket> webSocket(const std::string& address, SocketEvents events);

}  // namespace korvalt
