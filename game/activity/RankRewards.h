#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Reward.h"
#include "ui/Dialog.h"

namespace korvalt {

struct RankReward {
    std::string place;  // "1st", "Ranks 4-10"
    Reward reward;
};

// What the best of a ranking get, five places at most, and a note below them. A tap closes it.
//     open<RankRewards>(rewards, phrase("WB_Spirit_reward"));
class RankRewards : public Dialog {
public:
    RankRewards(const std::vector<RankReward>& rewards, std::string_view note);
};

}  // namespace korvalt
