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

// Anything that can be won. The index is as in the tables: the number of an item, or "food"; experience for a
// general names him by his id.
void giveReward(Player& player, RewardType type, std::string_view index, int number);
// All that a row of a table promises.
void giveRewards(Player& player, const Row& row);

// The same as letters and reports tell it.
pb::PB_Item itemOf(const Reward& reward);
void giveReward(Player& player, const pb::PB_Item& item);

}  // namespace korvalt::server
