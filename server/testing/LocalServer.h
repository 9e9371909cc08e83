#pragma once

#include <optional>
#include <string>

#include "server/Server.h"

namespace korvalt::server {

// The real server, for tests: on a free port, and with time that passes by hand alone.
//     LocalServer server;
//     host::settings().loginUrl = server.address();
//     server->pass(60);
// It keeps its files in the writable folder of the test. New players begin behind the guide, unless it is
// told otherwise.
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

    // As when somebody pulls the plug. It comes back on the same port, and knows everybody again.
    void stop() { server_.reset(); }
    void start() {
        server_.emplace(settings_);
        settings_.port = server_->port();
    }

    // It keeps it when it comes back.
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
