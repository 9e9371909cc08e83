#pragma once

#include <vector>

#include "base/Table.h"
#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Gifts for what a new lord reaches, taken step by step: the rows of "NewPlayerGrow".
class GrowthPlan : public ToldActivity<pb::SseNewUserGrow> {
public:
    GrowthPlan();

    using Ladder = pb::SceNewUserGrowTake::Type;
    static constexpr Ladder Level = pb::SceNewUserGrowTake::Level, Power = pb::SceNewUserGrowTake::Power;

    bool isFlash() const override { return isReady(Level) || isReady(Power); }
    // Whether the next step can be taken.
    bool isReady(Ladder ladder) const;
    // How many can be taken, one after the other.
    int waiting(Ladder ladder) const;
    std::vector<Row> steps(Ladder ladder) const;
    // The step to be taken next; nothing when all are taken.
    Row openStep(Ladder ladder) const;
    Goal goal(const Row& step) const;
    bool isReached(const Row& step) const;
    // The lord's level, or his power.
    int reached(Ladder ladder) const;
    bool take(Ladder ladder);

private:
    void told() override;

    bool flashed_ = false;
};

inline ActivityModule<GrowthPlan> NewPlayerGrowModel;

}  // namespace korvalt
