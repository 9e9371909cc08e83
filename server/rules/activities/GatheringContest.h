#pragma once

#include "server/rules/Marches.h"

namespace korvalt::server {

// An army is back from a resource point.
void countGathered(Player& player, const March& march);
// It is over, and the best get something for it.
void rewardGatherer(Player& player);

}  // namespace korvalt::server
