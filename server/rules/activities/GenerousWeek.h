#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Rewards for the gems that are bought for money in one day, and in a whole week.
void addGenerousWeekRules(Rules& rules);

void countForGenerousWeek(Player& player, int gemsBought);

}  // namespace korvalt::server
