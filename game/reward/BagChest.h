#pragma once

#include <vector>

#include "base/Reward.h"
#include "base/Table.h"

namespace korvalt {

// Finds out what was in a chest from the bag. The server says only that it is open, so this counts what the
// player has of each possible prize, before and after.
class BagChest {
public:
    // Takes a row of "Prop", and counts for the first time. Items that aren't chests hold nothing.
    explicit BagChest(const Row& item);

    bool mayHold() const { return !prizes_.empty(); }
    // What the player has got since then.
    std::vector<Reward> found() const;

private:
    struct Prize {
        Reward one;  // the smallest amount; the chest may hold a multiple
        double before;
    };
    std::vector<Prize> prizes_;
};

}  // namespace korvalt
