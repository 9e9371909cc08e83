#pragma once

#include "base/ServerTimeData.h"
#include "game/activity/TimedActivity.h"
#include "protocol/pay.pb.h"

namespace korvalt {

// Rewards for gems that are bought in one day, and in the whole week: the rows of "PayEventRewards".
class GenerousWeek : public GoalActivity<pb::SseActivityLimitTimePay, pb::SceActivityLimitTimePayTake> {
public:
    GenerousWeek() : GoalActivity("ActivityChargeData", "PayEventRewards") {}

    enum Rows { Daily = 1, OfTheWeek = 2 };  // the column "Type"

    // Also flashes when something has happened since the player has looked, but no more on a day on which he
    // has looked.
    bool isFlash() const override {
        return isOpen() && (GoalActivity::isFlash() || (hasNews_ && !isSeenToday()));
    }
    int gemsToday() const { return isOfToday() ? state().todaypay() : 0; }
    // Whether its window can be opened.
    bool isOpen() const;
    // Whether the player could look at it today, but hasn't yet.
    bool isDue() const { return isOpen() && !isSeenToday(); }
    void look();

private:
    void told() override;
    void forgotten() override { hasNews_ = false; }
    bool isReached(const Row& reward) const override;
    bool isTaken(int reward) const override;
    void markTaken(State& state, int reward) const override { state.add_takes(reward); }

    // Whether what the server has told of the day holds for today.
    bool isOfToday() const { return ServerTimeData->isToday(day_); }

    bool hasNews_ = false;
    int day_ = 0;  // on which the server told the state
};

inline ActivityModule<GenerousWeek> ActivityChargeData;

}  // namespace korvalt
