#pragma once

#include <string_view>

#include "base/Reward.h"
#include "server/Rules.h"

namespace korvalt::server {

void giveItem(Player& player, int item, int number);
// Refuses the request when the player has too few.
void takeItem(Player& player, int item, int number = 1);
// What an item of the bag does when it is used.
void useItem(Player& player, int item);

// What a chest may hold.
enum class ChestPool { Free = 1, Luxury, Soldiers };
// Gives one of the prizes, and says which row of "Dailylottery" it was.
Row openChest(Player& player, ChestPool pool);

// "Price" of a row, in gold or gems as its "PriceStyle" says.
void payPrice(Player& player, const Row& row, int times = 1);

// Gives anything that can be won. The index is as in the tables: the number of an item, or "food". Experience
// for a general has the general's id.
void giveReward(Player& player, RewardType type, std::string_view index, int number);
// Gives all rewards of a row.
void giveRewards(Player& player, const Row& row);

// A reward in the form that letters and reports have.
pb::PB_Item itemOf(const Reward& reward);
void giveReward(Player& player, const pb::PB_Item& item);

}  // namespace korvalt::server
