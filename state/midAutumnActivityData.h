#pragma once

#include <optional>
#include <string>

#include "base/Module.h"
#include "base/Table.h"
#include "protocol/activity.pb.h"
#include "state/ResourceData.h"
#include "state/TimedActivity.h"

namespace korvalt {

// A cake on each evening of the moon supper, which fills one store of the city, or all: the rows of
// "Mooncake".
class MoonSupper : public ToldActivity<pb::SseActivityMidAutumn> {
public:
    MoonSupper();

    static constexpr int id = 15;

    bool isFlash() const override { return state().day() > 0 && isReady(state().day()); }
    void priorInit() override { load(); }
    // Days count from 1.
    bool isTaken(int day) const;
    bool isReady(int day) const { return day == state().day() && !isTaken(day); }
    // What it fills, in the player's words.
    static std::string served(const Row& cake);
    // The first store that has no room for it.
    static std::optional<Resource> fullStore(const Row& cake);
    void load() const;
    bool take(int cake);
};

inline constinit Module<MoonSupper> midAutumnActivityData;

}  // namespace korvalt
