#pragma once

#include "server/rules/Marches.h"

namespace korvalt::server {

// The endless tower. An army climbs it floor by floor, also while the player is away, until it is beaten or
// has come to the top. Each step lasts as long as the floor's row says.
void addTowerRules(Rules& rules);

// Called at the end of each step: the army has climbed to a floor and begins to fight there, or that fight is
// over.
void climbOn(Player& player, March& march);

}  // namespace korvalt::server
