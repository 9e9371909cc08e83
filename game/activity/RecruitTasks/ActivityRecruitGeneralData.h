#pragma once

#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Gifts for recruiting so many generals in one day: the rows of "GeneralRecuitReward".
class RecruitTasks : public GoalActivity<pb::SseActivityRecruit, pb::SceActivityRecruitTake> {
public:
    RecruitTasks() : GoalActivity("ActivityRecruitGeneralData", "GeneralRecuitReward") {}

    // How many were recruited today.
    int progress(const Row& task) const;

private:
    const State::Task* today(int task) const;
    bool isReached(const Row& task) const override { return progress(task) >= task.integer("RecuitTime"); }
    bool isTaken(int task) const override;
    void markTaken(State& state, int task) const override;
};

inline ActivityModule<RecruitTasks> ActivityRecruitGeneralData;

}  // namespace korvalt
