#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The stars that a lord lights, and the stones that it takes.
void addStarMapRules(Rules& rules);

void gainStarStones(Player& player, int stones);

}  // namespace korvalt::server
