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
    std::map<std::string, std::string> query;  // decoded; of a name that stands twice, the first

    // "" when it isn't there.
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
    // Who doesn't read what is sent, loses the line.
    virtual void send(std::uint16_t id, std::string_view payload) = 0;
    // After what was sent until now, if the other end takes it soon.
    virtual void hangUp() = 0;
};

// Whoever is at the other end, for as long as the line holds.
class Caller {
public:
    virtual ~Caller() = default;
    virtual void hearText(std::string_view text) = 0;
    virtual void hear(std::uint16_t id, std::string_view payload) = 0;
    // Whether he has said who he is. Who doesn't do so soon, loses the line.
    virtual bool isKnown() const = 0;
};

// One port for HTTP and WebSockets, open to programs of this machine alone. It runs on a thread of its own,
// on which everything of the server happens, one thing at a time. Whoever keeps it waiting is hung up on, and
// the first of them at once when there is no room for another connection.
class Network {
public:
    struct Events {
        std::function<HttpAnswer(const HttpRequest&)> asked;
        std::function<std::unique_ptr<Caller>(Line&)> called;
        std::function<void()> tick;  // ten times a second
    };

    // Port 0 takes one that is free. Nobody may let the server wait for longer.
    Network(int port, Events events, std::chrono::milliseconds patience = std::chrono::seconds(10));
    ~Network();

    int port() const;
    // On the thread of the server; returns when it is done.
    void run(const std::function<void()>& work);

    Mischief mischief;

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace korvalt::server
