#pragma once

#include "base/DBCManager.h"
#include "base/Packages.h"
#include "game/activity/ActivityData.h"
#include "game/activity/TimedActivity.h"
#include "protocol/pay.pb.h"

namespace korvalt {

// A pack for money for each VIP level, one after the other.
class VipPacks : public ToldActivity<pb::SseActivityVipPay> {
public:
    VipPacks() : ToldActivity("ActivityVipBuyData") {}

    // The pack to buy now; none after the last.
    Row next() const { return nextVipPack(DBCManager->getAll("Pay"), state().lastpay()); }

private:
    // The activity runs while there is a pack to buy.
    void told() override {
        constexpr int id = ActivityId::VipPacks;
        if (next())
            ActivityData->open(id);
        else
            ActivityData->close(id);
    }
};

inline ActivityModule<VipPacks> ActivityVipBuyData;

}  // namespace korvalt
