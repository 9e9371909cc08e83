#pragma once

#include "base/Module.h"
#include "base/Table.h"
#include "protocol/pay.pb.h"
#include "state/TimedActivity.h"

namespace korvalt {

// A meal for the gems that are bought today: the rows of "EveryFirstPay".
class DailyMeals : public ToldActivity<pb::SseActivityDayFirstPayLoad> {
public:
    DailyMeals();

    bool isFlash() const override;
    Goal goal(const Row& meal) const;
    // The one of today; 0 while none is taken.
    int taken() const;
    void sceLoad() const;
    bool sceTake(int meal);
};

inline constinit Module<DailyMeals> ActDayChargeData;

}  // namespace korvalt
