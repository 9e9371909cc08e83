#pragma once

#include <memory>

#include "base/Module.h"
#include "engine/Signal.h"
#include "net/OneAtATime.h"
#include "net/PlatformBase.h"

namespace korvalt {

// The app store of this build, whichever it is: who the player is there, and how gems are bought.
class StorePlatform {
public:
    // Once, when the game begins. Without an adapter of its own, a build has the game's own accounts.
    void init(const std::string& store, std::unique_ptr<PlatformBase> adapter = nullptr);
    PlatformBase& currentPlatform() const { return *adapter_; }

    void getLoginInfo(PlatformBase::IdentityCallback known, bool retry = true);
    void clearLoginWindow();

    // Asks the game server whether the player may buy this; only then the store sells it.
    void serverCharge(const PayPackage& package);
    Signal<const PayPackage&> ordered;
    OneAtATime checks;  // that are under way, by package

private:
    bool settle(int package);

    std::unique_ptr<PlatformBase> adapter_;
    Subscription identity_;
    int pending_ = 0;      // the package that was asked for last, until it is answered
    double nextSale_ = 0;  // no sale before this time, by getTimer()
};

inline constinit Module<StorePlatform> PlatformManager;

}  // namespace korvalt
