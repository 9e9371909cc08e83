#pragma once

#include "base/Table.h"
#include "game/activity/TimedActivity.h"
#include "protocol/pay.pb.h"
#include "state/VipData.h"

namespace korvalt {

// A meal for the gems that are bought today: the rows of "EveryFirstPay".
class DailyMeals : public ToldActivity<pb::SseActivityDayFirstPayLoad> {
public:
    DailyMeals() : ToldActivity("ActDayChargeData") {
        // What was bought counts.
        watch(VipData->changed, [this] {
            if (isTold()) load();
        });
    }

    void load() override { ask(pb::SceActivityDayFirstPayLoad()); }
    bool isFlash() const override;
    Goal goal(const Row& meal) const;
    // The one of today; 0 while none is taken.
    int taken() const;
    bool takeMeal(int meal);
};

inline ActivityModule<DailyMeals> ActDayChargeData;

}  // namespace korvalt
