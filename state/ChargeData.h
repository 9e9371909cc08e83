#pragma once

#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/PlatformBase.h"

namespace korvalt {

// A row of the table "Pay" as the store shows it, and what that costs there: "$5".
PayPackage payPackage(const Row& pay);
std::string priceOf(const PayPackage& package);
// What kind of package it is, for the texts "KV_GemDescAndIcon_…".
std::string getChargeType(const Row& pay);

// What the player can buy for money, and what is promised for it. PlatformManager->serverCharge(package)
// sells.
class ChargeModel : public Watcher {
public:
    ChargeModel();

    // The packages of the recharge window, the dearest first: each size of gems as the limited package, until
    // the player has bought that.
    std::vector<PayPackage> onSale() const;

    // What the next purchase is rewarded with, or what can be taken already. The first purchase ever has a
    // reward of its own; after it come those of the VIP levels.
    enum class FirstPay { NothingBought, RewardReady, RewardTaken };
    // None when the last one has been taken.
    Row reward() const;
    // The VIP level that it needs; 0 for the reward of the first purchase.
    int rewardLevel() const;
    bool canTakeReward() const;
    void takeReward();

    // The server has told anything of the above.
    Signal<> changed;
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void takeVipReward();

    std::vector<int> bought_;  // limited packages
    FirstPay firstPay_ = FirstPay::NothingBought;
    int vipReward_ = 0;  // a row of "PayRewards"
};

inline constinit Module<ChargeModel> ChargeData;

}  // namespace korvalt
