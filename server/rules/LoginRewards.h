#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What waits for the player each day: three chests, and gifts for the days on which he comes in a row.
void addLoginRewardRules(Rules& rules);

// There will be one more gift when he comes again on another day.
void announceNextDay(Player& player);

}  // namespace korvalt::server
