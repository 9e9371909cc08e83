#pragma once

#include <optional>
#include <string>

#include "server/Server.h"

namespace korvalt::server {

// The real server, for tests: on a free port, and with a time that only moves by pass().
//     LocalServer server;
//     host::settings().loginUrl = server.address();
//     server->pass(60);
// It keeps its files in the writable folder of the test. New players have the guide behind them, unless
// `guides` is true.
class LocalServer {
public:
    // The folder holds one folder of packs for each script version.
    explicit LocalServer(const std::string& packs = "", bool guides = false) {
        settings_.settled = !guides;
        settings_.packs = packs;
        settings_.port = 0;
        settings_.speed = 0;
        start();
    }

    // Ends the server at once, as if it had crashed. It comes back on the same port, and still knows
    // everybody.
    void stop() { server_.reset(); }
    void start() {
        server_.emplace(settings_);
        settings_.port = server_->port();
    }

    // This still holds after a restart.
    void setManner(Manner manner) {
        settings_.terse = manner.terse;
        settings_.stateFirst = manner.stateFirst;
        if (runs()) server_->setManner(manner);
    }

    bool runs() const { return server_.has_value(); }

    std::string port() const { return std::to_string(settings_.port); }
    std::string address() const { return "http://127.0.0.1:" + port() + "/"; }
    Server* operator->() { return &*server_; }

private:
    Settings settings_;
    std::optional<Server> server_;
};

}  // namespace korvalt::server
