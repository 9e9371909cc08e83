#pragma once

#include <vector>

#include "base/Reward.h"
#include "base/Table.h"

namespace korvalt {

// A chest of the bag that is about to be opened. The server says only that it is open, so what the player has
// of all that may be in it is counted before and after.
class BagChest {
public:
    // A row of "Prop". There is nothing in what is no chest.
    explicit BagChest(const Row& item);

    bool mayHold() const { return !prizes_.empty(); }
    // Since then.
    std::vector<Reward> found() const;

private:
    struct Prize {
        Reward one;  // of this, or several times as much
        double before;
    };
    std::vector<Prize> prizes_;
};

}  // namespace korvalt
