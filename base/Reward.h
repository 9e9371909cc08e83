#pragma once

#include <string>
#include <vector>

#include "base/RewardType.h"
#include "base/Table.h"

namespace korvalt {

struct Reward {
    RewardType type = RewardType::Invalid;
    std::string index;  // the number of an item, or "food"
    double count = 0;
};

// What the columns ItemType, ItemIndex and ItemNum of a row say, or ItemType0, ItemType1 and so on where it
// has several. Some tables call them RewardType and so on.
std::vector<Reward> rewardsOf(const Row& row);

// Adds more rewards, and counts together what is the same.
void add(std::vector<Reward>& rewards, const std::vector<Reward>& more);

}  // namespace korvalt
