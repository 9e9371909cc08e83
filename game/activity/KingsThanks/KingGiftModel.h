#pragma once

#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// Rewards for the gems that are paid in one day, for anything: the rows of "KingsGift".
class KingsThanks : public GoalActivity<pb::SseActivityUseGem, pb::SceActivityUseGemTake> {
public:
    KingsThanks() : GoalActivity("KingGiftModel", "KingsGift") {}

    void load() override { ask(pb::SceActivityUseGemLoad()); }

private:
    bool isReached(const Row& tier) const override { return state().todayuse() >= tier.integer("PayNum"); }
    bool isTaken(int tier) const override { return std::ranges::count(state().take(), tier) > 0; }
    void markTaken(State& state, int tier) const override { state.add_take(tier); }
};

inline ActivityModule<KingsThanks> KingGiftModel;

}  // namespace korvalt
