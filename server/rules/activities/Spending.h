#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Rewards for the gems that a player pays in one day, for anything.
void addSpendingRules(Rules& rules);

void countSpending(Player& player, int gems);

}  // namespace korvalt::server
