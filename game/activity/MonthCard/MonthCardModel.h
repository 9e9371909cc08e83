#pragma once

#include "game/activity/TimedActivity.h"
#include "net/PlatformBase.h"
#include "protocol/pay.pb.h"

namespace korvalt {

// A package that brings gems on each day of a month.
class MonthCardState : public ToldActivity<pb::SsePreferentCard> {
public:
    MonthCardState() : ToldActivity("MonthCardModel") {}

    static PayPackage package();

    bool isBought() const { return daysLeft() > 0; }
    // How many days are left, with the one that has begun; 0 without a card.
    int daysLeft() const;
    // Whether the gems of today can be taken.
    bool canTake() const;
    bool isFlash() const override { return canTake(); }
    bool take();
};

inline ActivityModule<MonthCardState> MonthCardModel;

}  // namespace korvalt
