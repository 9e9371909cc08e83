#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Gifts for gems that are bought for money: a meal for those of one day, and some of them back after three
// days running.
void addRechargeRules(Rules& rules);

void countRecharge(Player& player, int gems);

}  // namespace korvalt::server
