#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

namespace korvalt::server {

// A connection on which a test may say anything, or nothing.
class PlainSocket {
public:
    explicit PlainSocket(int port, int roomToReceive = 0) {
        if (roomToReceive > 0)
            setsockopt(socket_, SOL_SOCKET, SO_RCVBUF, &roomToReceive, sizeof roomToReceive);
        const sockaddr_in place{
            AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
        connect(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place);
    }
    ~PlainSocket() { close(socket_); }
    PlainSocket(const PlainSocket&) = delete;
    PlainSocket& operator=(const PlainSocket&) = delete;

    // False once the server has hung up.
    bool say(const std::string& bytes) { return send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL) > 0; }
    // Waits until the server says something. Empty once the server has hung up.
    std::string hear() {
        char bytes[1024];
        const ssize_t length = recv(socket_, bytes, sizeof bytes, 0);
        return {bytes, length > 0 ? static_cast<std::size_t>(length) : 0};
    }

private:
    const int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};

}  // namespace korvalt::server
