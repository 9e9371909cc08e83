/*
 * Wraps a host::WebSocket in the Socket interface, so that a connection sends through the same two
 * calls whether its other end is real or scripted by a test.
 */
#include "net/Socket.h"

namespace korvalt {

std::unique_ptr<Socket> webSocket(const std::string& address, SocketEvents events) {
    struct Real : Socket {
        Real(const std::string& address, SocketEvents events) : socket(address, std::move(events)) {}
        void sendText(std::string text) override { socket.sendText(std::move(text)); }
        void sendBinary(std::string bytes) override { socket.sendBinary(std::move(bytes)); }
        host::WebSocket socket;
    };
    return std::make_unique<Real>(address, std::move(events));
}

}  // namespace korvalt
