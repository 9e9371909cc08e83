#pragma once

#include <optional>
#include <string>

#include "game/activity/TimedActivity.h"
#include "protocol/activity.pb.h"
#include "state/ResourceData.h"

namespace korvalt {

// A cake on each evening of the moon supper, which fills one store of the city, or all: the rows of
// "Mooncake".
class MoonSupper : public GoalActivity<pb::SseActivityMidAutumn, pb::SceActivityMidAutumnTake> {
public:
    MoonSupper() : GoalActivity("midAutumnActivityData", "Mooncake") {}

    void load() override { ask(pb::SceActivityMidAutumn()); }
    // Whether today's cake is eaten.
    bool isEaten() const { return isTaken(beforeFirst + state().day()); }
    // What it fills, in the player's words.
    static std::string served(const Row& cake);
    // The first store that has no room for it.
    static std::optional<Resource> fullStore(const Row& cake);

private:
    static constexpr int beforeFirst = 10'000;  // the cake of the first day is 10001

    // Each cake can only be eaten on its own day.
    bool isReached(const Row& cake) const override {
        return cake.integer("Id") == beforeFirst + state().day();
    }
    bool isTaken(int cake) const override { return std::ranges::count(state().takes(), cake) > 0; }
    void markTaken(State& state, int cake) const override { state.add_takes(cake); }
    std::string thanks(int cake) const override;
};

inline ActivityModule<MoonSupper> midAutumnActivityData;

}  // namespace korvalt
