#pragma once

#include "game/activity/TimedActivity.h"
#include "protocol/halloween.pb.h"

namespace korvalt {

// Ghosts guard pumpkins for some nights, a few of them against anybody and the others for gems. What is made
// of the pumpkins lasts for a while; to make something and to begin using it is possible at any time.
class PumpkinNight : public ToldActivity<pb::SseActivityHalloweenLoad> {
public:
    PumpkinNight();

    bool isFlash() const override { return !isSeenToday(); }
    void load() override { ask(pb::SceActivityHalloweenLoad()); }

    static bool activate(int equipment);
};

inline ActivityModule<PumpkinNight> ActHalloweenData;

}  // namespace korvalt
