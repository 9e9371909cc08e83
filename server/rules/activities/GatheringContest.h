#pragma once

#include "server/rules/Marches.h"

namespace korvalt::server {

// Counts what an army has brought home from a resource point.
void countGathered(Player& player, const March& march);
// Called when the contest is over. Rewards the player if he is among the best.
void rewardGatherer(Player& player);

}  // namespace korvalt::server
