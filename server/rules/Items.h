#pragma once

#include <string>
#include <string_view>

#include "base/RewardType.h"
#include "base/Table.h"
#include "server/Rules.h"

namespace korvalt::server {

// The bag, the shop, and what items do.
void addItemRules(Rules& rules);

inline constexpr int renameItem = 30003, skillMedal = 40001;

void giveItem(Player& player, int item, int number);
// Refuses the request when the player has too few.
void takeItem(Player& player, int item, int number = 1);
// What an item of the bag does when it is used.
void useItem(Player& player, int item);

// "Price" of a row, in gold or gems as its "PriceStyle" says.
void payPrice(Player& player, const Row& row, int times = 1);

// Anything that can be won. The index is as in the tables: the number of an item, or "food".
void giveReward(Player& player, RewardType type, std::string_view index, int number);
// What the columns ItemType, ItemIndex and ItemNum of a row say, if anything. A number may stand behind their
// names.
void giveReward(Player& player, const Row& row, const std::string& number = "");

}  // namespace korvalt::server
