#pragma once

#include <memory>
#include <string>

#include "game/store/Kit.h"

namespace korvalt {

class LoginAnswer;

// The player who pays for something. He gets it, even if somebody else is playing on this device by then.
struct Buyer {
    std::string uid, openid;
    int region;
    static Buyer now();
};

// Whether the login server has settled a payment that a client reported. If not, it must be reported again.
bool isFinal(const LoginAnswer& answer);

// The base of adapters that use a store's kit. Its callbacks do nothing when a kit or a server answers after
// the adapter has been destroyed.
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
    // For logins and payments, since some kits answer twice: only the first answer counts.
    using Told = std::function<void(const host::NativeValue&)>;
    host::NativeCallback once(Told told) const;

    // Covers the game until the kit has told the result of a purchase, but for ten seconds at most. Each
    // purchase has a cover of its own.
    static constexpr double tenSeconds = 10'000, untilTold = 0;
    host::NativeCallback cover(Told told = {}, double longest = tenSeconds,
                               std::function<void()> late = {}) const;
    // Starts a purchase. Without a kit the player is told that he can't buy.
    void sell(const std::string& method, const std::string& signature,
              const host::NativeArguments& arguments) const;
    // Starts the purchase only after the cover was drawn, for stores that open a page of their own above it.
    void sellSoon(const std::string& method, const std::string& signature,
                  const host::NativeArguments& arguments) const;
    void sellNamed(const std::string& method, const host::NativeFields& arguments) const;
    static void tellMissing();

private:
    const Kit kit_;
    const std::shared_ptr<const bool> lives_ = std::make_shared<const bool>(true);
};

}  // namespace korvalt
