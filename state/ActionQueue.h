#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "base/GameData.h"
#include "base/ServerTimeData.h"

namespace korvalt {

// Work that takes its time: a building, a research, a training.
struct TimedAction {
    int id = 0;
    std::int64_t time = 0;  // when it is done (server seconds); 0 while it waits behind another

    bool waits() const { return time <= 0; }
    int secondsLeft() const { return ServerTimeData->secondsUntil(time); }
    // The price in gems to finish it at once. One gem buys so many seconds, such as GameDataSpeed::buildcost.
    int speedUpPrice(int secondsPerGem) const { return GameDataSpeed::gems(secondsLeft(), secondsPerGem); }
};

// Such work in the order in which the server first told of it.
template <class Action = TimedAction>
class ActionQueue {
public:
    const Action* find(int id) const {
        const auto found = std::ranges::find(actions_, id, &Action::id);
        return found == actions_.end() ? nullptr : &*found;
    }
    auto begin() const { return actions_.begin(); }
    auto end() const { return actions_.end(); }
    size_t size() const { return actions_.size(); }
    bool empty() const { return actions_.empty(); }

    // Adds an action, in the place of an earlier one with the same id.
    void put(Action action) {
        const auto found = std::ranges::find(actions_, action.id, &Action::id);
        if (found == actions_.end())
            actions_.push_back(std::move(action));
        else
            *found = std::move(action);
    }
    template <class Ids>
    void drop(const Ids& ids) {
        std::erase_if(actions_, [&](const Action& action) { return std::ranges::count(ids, action.id) > 0; });
    }

private:
    std::vector<Action> actions_;
};

}  // namespace korvalt
