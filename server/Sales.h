#pragma once

#include <functional>
#include <optional>
#include <string>

#include "server/Network.h"
#include "server/payments.pb.h"

namespace korvalt::server {

class World;

// The login server's part in what app stores sell: "payOrder.game", where a store wants an order first, and
// "payCallback.game", by which a client or the store itself reports what is paid. Each payment brings its
// package once, to the one who has paid.
class Sales {
public:
    // Brings a player into the world. False when there is no such player.
    using Admit = std::function<bool(const std::string& uid)>;

    Sales(World& world, Admit admit) : world_(world), admit_(std::move(admit)) {}

    // Nothing for any other request.
    std::optional<HttpAnswer> answer(const HttpRequest& request);

private:
    HttpAnswer order(const std::string& store, const HttpRequest& request);
    HttpAnswer receive(const std::string& store, const HttpRequest& request);

    World& world_;
    const Admit admit_;
};

}  // namespace korvalt::server
