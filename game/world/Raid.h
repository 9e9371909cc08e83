#pragma once

#include <functional>

#include "game/march/WarTarget.h"
#include "state/WorldData.h"

namespace korvalt {

// What the player does to others on the world map, whoever offers it: the map, or his list of marks.

// Asks whether he pays for a scout, and sends him.
void offerScout(const WorldTarget& target, std::function<void()> sent = {});
// Lets him put an army together for that place.
void raid(const WorldTarget& target, const WarTarget& how = {});

}  // namespace korvalt
