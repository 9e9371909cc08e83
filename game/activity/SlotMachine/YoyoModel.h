#pragma once

#include <optional>

#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// A slot machine that runs for four days: on each of the first three one reel spins, and from the third on
// their digits are worth gems.
class SlotMachine : public ToldActivity<pb::SseActivityGemRock> {
public:
    SlotMachine();

    static constexpr int reels = 3, days = 4;

    void load() override { ask(pb::SceActivityGemRockLoad()); }
    bool isFlash() const override { return !isSeenToday(); }
    std::optional<Span> toldSpan() const override;

    // From 1.
    int currentDay() const;
    // The digit of that day's reel, if it was spun.
    std::optional<int> digitOf(int day) const;
    bool canPull() const { return currentDay() <= reels && !digitOf(currentDay()) && !isTaken(); }
    bool isTaken() const { return state().btake(); }

    bool pull();
    // Which reel spins, and what it stops at.
    Signal<const pb::SseActivityGemRockStart&> pulled;
    bool take();
};

inline ActivityModule<SlotMachine> YoyoModel;

}  // namespace korvalt
