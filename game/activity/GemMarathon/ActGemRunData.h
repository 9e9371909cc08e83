#pragma once

#include <cstdint>

#include "base/Packages.h"
#include "base/ServerTimeData.h"
#include "game/activity/TimedActivity.h"
#include "protocol/pay.pb.h"
#include "state/VipData.h"

namespace korvalt {

// A player who buys gems on three days in a row gets some of them back.
class GemMarathon : public ToldActivity<pb::SseActivityGemMarathonLoad> {
public:
    GemMarathon() : ToldActivity("ActGemRunData") {
        // Gems that the player buys count.
        watch(VipData->changed, [this] {
            if (isTold()) load();
        });
    }

    void load() override { ask(pb::SceActivityGemMarathonLoad()); }
    bool isFlash() const override { return !isSeenToday(); }
    // The end of the three days. The activity itself can be looked at a little longer.
    std::int64_t end() const;
    // How many gems were bought on the first day, the second or the third.
    int gems(int day) const { return day <= state().gem_size() ? state().gem(day - 1) : 0; }
    bool isToday(int day) const { return day == state().day() + 1 && !state().bover(); }
    bool isPast(int day) const { return day <= state().day() || end() <= ServerTimeData->serverNowTimeS(); }
    // Whether it is over for everybody, or for this player, since he has missed a day.
    bool isOver() const { return state().bover() || isPast(marathonDays); }
};

inline ActivityModule<GemMarathon> ActGemRunData;

}  // namespace korvalt
