#pragma once

#include <vector>

#include "protocol/records.pb.h"
#include "ui/Rewards.h"

namespace korvalt {

// The rewards in a list of items from the server.
template <class Items>
std::vector<Reward> toldRewards(const Items& items) {
    std::vector<Reward> rewards;
    for (const pb::PB_Item& item : items)
        if (const RewardType type = rewardType(item.type()); type != RewardType::Invalid)
            rewards.push_back({type, std::to_string(item.index()), static_cast<double>(item.num())});
    return rewards;
}

// The same in a letter or a battle report, where energy stands for the general's experience.
template <class Items>
std::vector<Reward> reportedRewards(const Items& items) {
    std::vector<Reward> rewards = toldRewards(items);
    for (Reward& reward : rewards)
        if (reward.type == RewardType::Energy) reward.type = RewardType::GeneralExp;
    return rewards;
}

}  // namespace korvalt
