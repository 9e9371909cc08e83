#pragma once

#include "base/Module.h"
#include "base/Table.h"
#include "protocol/pay.pb.h"
#include "state/TimedActivity.h"

namespace korvalt {

// Rewards for gems that are bought in one day, and in the whole week: the rows of "PayEventRewards".
class GenerousWeek : public ToldActivity<pb::SseActivityLimitTimePay> {
public:
    GenerousWeek();

    enum Rows { Daily = 1, OfTheWeek = 2 };  // the column "Type"

    // Something has happened since the player has looked, but once a day is enough.
    bool isFlash() const override { return hasNews_ && !isSeenToday(); }
    // It runs, and the player hasn't looked at it today.
    bool isDue() const { return isTold() && !isSeenToday(); }
    void look();
    Goal goal(const Row& reward) const;
    bool take(int reward);

private:
    void told() override { hasNews_ = true; }
    void forgotten() override { hasNews_ = false; }

    bool hasNews_ = false;
};

inline constinit Module<GenerousWeek> ActivityChargeData;

}  // namespace korvalt
