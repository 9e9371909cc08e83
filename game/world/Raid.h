#pragma once

#include <functional>

#include "game/march/WarTarget.h"
#include "state/WorldData.h"

namespace korvalt {

// What the player does to others on the world map, whoever offers it: the map, a report or his list of marks.

// Asks whether he pays for a scout, and sends him.
void offerScout(const WorldTarget& target, std::function<void()> sent = {});
// Who attacks others can be attacked himself: asks a player who can't be at the moment, then goes on.
void giveUpShield(std::function<void()> attack);
// Lets him put an army together for that place.
void raid(const WorldTarget& target, const WarTarget& how = {});

}  // namespace korvalt
