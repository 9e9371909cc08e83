#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Language.h"
#include "base/Table.h"
#include "ui/Player.h"
#include "ui/View.h"

namespace korvalt {

struct Reward {
    RewardType type = RewardType::Invalid;
    std::string index;
    double count = 0;
};

// What the columns ItemType, ItemIndex and ItemNum of a row say, or ItemType0, ItemType1 and so on where it
// has several. Some tables call them RewardType and so on.
std::vector<Reward> rewardsOf(const Row& row);

// Shows each on a picture of the panel, "icon1", "icon2" and so on, with its number; pictures that are left
// over hide. A tap tells more about it.
void showRewards(const View& panel, const std::vector<Reward>& rewards,
                 std::string_view countLabel = "textField");

// Tells what a thing is and how many there are, above everything else. A tap beside it closes that.
void loginRewardPrompt(const RawItem& item, const TextArgument& count);

}  // namespace korvalt
