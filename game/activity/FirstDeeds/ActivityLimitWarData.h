/*
 * Ties the rows of "LimitFight" to the two lists of ids the server tells: `canaward` for deeds
 * that are reached and `awarded` for those already paid out.
 */
#pragma once

#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Gems for the first deeds of a new lord: the rows of "LimitFight".
class FirstDeeds : public GoalActivity<pb::SseNewUserMission, pb::SceNewUserMissionTake> {
public:
    FirstDeeds() : GoalActivity("ActivityLimitWarData", "LimitFight") {}

    int collectedGems() const;
    int allGems() const;

private:
    void told() override;
    bool isReached(const Row& deed) const override {
        return std::ranges::count(state().canaward(), deed.integer("Id")) > 0;
    }
    bool isTaken(int deed) const override { return std::ranges::count(state().awarded(), deed) > 0; }
    // Adds to the list that isTaken() searches, so the deed counts as taken from then on.
    void markTaken(State& state, int deed) const override { state.add_awarded(deed); }
};

inline ActivityModule<FirstDeeds> ActivityLimitWarData;

}  // namespace korvalt
