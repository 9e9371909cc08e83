#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Language.h"
#include "base/Reward.h"
#include "ui/Player.h"
#include "ui/View.h"

namespace korvalt {

// Shows a reward on a picture of the panel, which tells more about it when it is tapped. Returns what it is.
RawItem showReward(const View& panel, std::string_view picture, const Reward& reward);

// Shows each on a picture of the panel, "icon1", "icon2" and so on; pictures that are left over hide. Inside
// the picture lie the label of its number and, if the name is to be told, a "Label_name".
void showRewards(const View& panel, const std::vector<Reward>& rewards,
                 std::string_view countLabel = "textField");

// Lets the pictures that showRewards() has filled appear one after the other, when the player has won
// something.
void bringIn(const View& panel);

// The same in words: each has a panel "item1", "item2" and so on, with an "icon" and a label.
void showRewardsByName(const View& panel, const std::vector<Reward>& rewards, std::string_view label);

// Tells the player that he has got what he has won or paid for, in the usual words or others.
void thank(std::string_view words = {});

// A gift that has been taken has a green tick in the place of its button.
void showCollected(const View& row, std::string_view button, bool collected);

// Tells what a thing is and how many there are, above everything else. A tap beside the box closes it.
void loginRewardPrompt(const RawItem& item, const TextArgument& count);

}  // namespace korvalt
