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

// What the player can buy for money, and the rewards for buying. A purchase begins with
// PlatformManager->serverCharge(package).
class ChargeModel : public Watcher {
public:
    ChargeModel();

    // The packages of the recharge window, the dearest first. Each size of gems is offered as the limited
    // package until the player has bought that, then as the regular one.
    std::vector<PayPackage> onSale() const;

    // The reward for the next purchase, or the one that can be taken already. The first purchase ever has a
    // reward of its own; after it come the rewards of the VIP levels.
    enum class FirstPay { NothingBought, RewardReady, RewardTaken };
    // Empty when the last one has been taken.
    Row reward() const;
    // The VIP level that it needs; 0 for the reward of the first purchase.
    int rewardLevel() const;
    bool canTakeReward() const;
    void takeReward();

    // Something of the above has changed.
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
