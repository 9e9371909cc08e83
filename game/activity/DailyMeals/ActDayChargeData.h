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
        // Gems that the player buys count, so he may get another meal.
        watch(VipData->changed, [this] {
            if (isTold()) load();
        });
    }

    void load() override { ask(pb::SceActivityDayFirstPayLoad()); }
    bool isFlash() const override;
    Goal goal(const Row& meal) const;
    // The meal that was taken today; 0 if none was.
    int taken() const;
    bool takeMeal(int meal);
};

inline ActivityModule<DailyMeals> ActDayChargeData;

}  // namespace korvalt
