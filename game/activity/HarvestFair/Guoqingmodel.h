#pragma once

#include "base/Table.h"
#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Each day of the fair brings a free gift, and a bargain that is sold once to everybody.
class HarvestFair : public ToldActivity<pb::SseActivityNationalDayGiftLoad> {
public:
    HarvestFair() : ToldActivity("Guoqingmodel") {}

    static constexpr int vipOfBargains = 2;  // as players see it

    bool isFlash() const override { return state().cantakefreegift(); }
    static Row freeGift();
    // The bargain of today, or of so many days later; an empty row once the fair is over.
    Row bargain(int daysAhead) const;
    void load() override { ask(pb::SceActivityNationalDayGiftLoad()); }
    using Take = pb::SceActivityNationalDayGiftTake;
    bool take(Take::NationalDayGiftType gift);
};

inline ActivityModule<HarvestFair> Guoqingmodel;

}  // namespace korvalt
