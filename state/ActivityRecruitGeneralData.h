#pragma once

#include "base/Module.h"
#include "protocol/activity.pb.h"
#include "state/TimedActivity.h"

namespace korvalt {

// Gifts for recruiting so many generals in one day: the rows of "GeneralRecuitReward".
class RecruitTasks : public ToldActivity<pb::SseActivityRecruit> {
public:
    RecruitTasks();

    static constexpr int id = 6;

    bool isFlash() const override;
    // How many were recruited today.
    int progress(const Row& task) const;
    Goal goal(const Row& task) const;
    bool take(int task);

private:
    const pb::SseActivityRecruit::Task* today(const Row& task) const;
};

inline constinit Module<RecruitTasks> ActivityRecruitGeneralData;

}  // namespace korvalt
