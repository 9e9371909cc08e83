#pragma once

#include <memory>
#include <string>

#include "game/store/Kit.h"

namespace korvalt {

class LoginAnswer;

// Who buys something. What comes of it is his, also when somebody else plays here by then.
struct Buyer {
    std::string uid, openid;
    int region;
    static Buyer now();
};

// What the login server says to a payment that a client reports: whether that is settled, or has to be
// reported again.
bool isFinal(const LoginAnswer& answer);

// For adapters that speak to a store's kit. What kits and servers call back may come when the adapter is
// gone.
class KitUser {
protected:
    explicit KitUser(std::string kit) : kit_(std::move(kit)) {}
    ~KitUser() = default;

    const Kit& kit() const { return kit_; }

    template <class Function>
    auto whileAlive(Function function) const {
        return [lives = std::weak_ptr(lives_), function = std::move(function)](const auto&... told) {
            if (!lives.expired()) function(told...);
        };
    }
    // A kit's login or payment may also answer twice.
    using Told = std::function<void(const host::NativeValue&)>;
    host::NativeCallback once(Told told) const;

    // Covers the game until the kit has told how a purchase went, or for ten seconds. Each has its own.
    static constexpr double tenSeconds = 10'000, untilTold = 0;
    host::NativeCallback cover(Told told = {}, double longest = tenSeconds,
                               std::function<void()> late = {}) const;
    // The player hears when there is no kit that sells.
    void sell(const std::string& method, const std::string& signature,
              const host::NativeArguments& arguments) const;
    // After the cover has been drawn, since some stores lay a page of their own on it.
    void sellSoon(const std::string& method, const std::string& signature,
                  const host::NativeArguments& arguments) const;
    void sellNamed(const std::string& method, const host::NativeFields& arguments) const;
    static void tellMissing();

private:
    const Kit kit_;
    const std::shared_ptr<const bool> lives_ = std::make_shared<const bool>(true);
};

}  // namespace korvalt
