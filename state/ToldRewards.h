#pragma once

#include <vector>

#include "protocol/records.pb.h"
#include "ui/Rewards.h"

namespace korvalt {

// What a letter or a battle report brings. Where the number of a reward usually means energy, these two mean
// the experience of the general.
template <class Items>
std::vector<Reward> toldRewards(const Items& items) {
    std::vector<Reward> rewards;
    for (const pb::PB_Item& item : items) {
        if (item.type() == pb::PB_Item::Invalid) continue;
        const RewardType type =
            item.type() == pb::PB_Item::Energy ? RewardType::GeneralExp : rewardType(item.type());
        rewards.push_back({type, std::to_string(item.index()), static_cast<double>(item.num())});
    }
    return rewards;
}

}  // namespace korvalt
