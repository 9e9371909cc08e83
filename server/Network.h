#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "server/Mischief.h"

namespace korvalt::server {

struct HttpRequest {
    std::string path;                          // "login.game", without a "/" before it
    std::map<std::string, std::string> query;  // decoded; the first value of each name

    // "" when there is no such name.
    const std::string& operator[](const std::string& name) const;
};

struct HttpAnswer {
    std::string body;
    int status = 200;
};

// The server's end of a WebSocket.
class Line {
public:
    virtual ~Line() = default;
    // The connection ends if the client doesn't read what is sent.
    virtual void send(std::uint16_t id, std::string_view payload) = 0;
    // Ends the connection once the client has read what was sent until now, or else after a moment.
    virtual void hangUp() = 0;
};

// The client at the other end, for as long as the connection lasts.
class Caller {
public:
    virtual ~Caller() = default;
    virtual void hearText(std::string_view text) = 0;
    virtual void hear(std::uint16_t id, std::string_view payload) = 0;
    // Whether the client has said who it is. If it doesn't do so soon, the connection ends.
    virtual bool isKnown() const = 0;
};

// One port for HTTP and WebSockets, open to programs of this machine alone. It runs on a thread of its own,
// on which everything of the server happens, one thing at a time. A client that keeps the server waiting is
// cut off after a while; if there is no room for another connection, the one that has waited longest is cut
// off at once.
class Network {
public:
    struct Events {
        std::function<HttpAnswer(const HttpRequest&)> asked;
        std::function<std::unique_ptr<Caller>(Line&)> called;
        std::function<void()> tick;  // ten times a second
    };

    // Port 0 takes one that is free. `patience` is how long a client may keep the server waiting.
    Network(int port, Events events, std::chrono::milliseconds patience = std::chrono::seconds(10));
    ~Network();

    int port() const;
    // Does this on the thread of the server, and returns when it is done.
    void run(const std::function<void()>& work);

    Mischief mischief;

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace korvalt::server
