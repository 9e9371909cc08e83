#pragma once

#include "base/Table.h"
#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// The daily chests leave fragments, which buy what "DailylotteryBonus" offers.
class FragmentExchange : public ToldActivity<pb::SseActivityLottery> {
public:
    FragmentExchange() : ToldActivity("ActivitiesLotteryData") {}

    // Until it has been looked at today.
    bool isFlash() const override { return !isSeenToday(); }
    void load() override { ask(pb::SceActivityLotteryLoad()); }
    bool take(const Row& offer);
};

inline ActivityModule<FragmentExchange> ActivitiesLotteryData;

}  // namespace korvalt
