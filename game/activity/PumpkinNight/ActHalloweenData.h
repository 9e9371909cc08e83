#pragma once

#include "game/activity/TimedActivity.h"
#include "protocol/halloween.pb.h"

namespace korvalt {

// For some nights, ghosts guard pumpkins. A few fights against them are free, and the others cost gems. What
// is made of the pumpkins lasts for a while. It can be made, and activated, at any time.
class PumpkinNight : public ToldActivity<pb::SseActivityHalloweenLoad> {
public:
    PumpkinNight();

    bool isFlash() const override { return !isSeenToday(); }
    void load() override { ask(pb::SceActivityHalloweenLoad()); }

    static bool activate(int equipment);
};

inline ActivityModule<PumpkinNight> ActHalloweenData;

}  // namespace korvalt
