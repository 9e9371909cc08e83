#pragma once

#include "server/rules/Marches.h"

namespace korvalt::server {

// The endless tower. An army climbs it floor by floor, also while the player is away, until it is beaten or
// has come to the top. Each step lasts as long as the floor's row says.
void addTowerRules(Rules& rules);

// The army has done its step: it begins the fight to which it has climbed, or ends it.
void climbOn(Player& player, March& march);

}  // namespace korvalt::server
