#pragma once

#include <functional>

#include "state/WorldData.h"
#include "ui/Dialog.h"

namespace korvalt {

// What the player does to others on the world map, whoever offers it: the map, a report or his list of marks.

// Asks whether he pays for a scout, and sends him.
void offerScout(const WorldTarget& target, std::function<void()> sent = {});

// Lets him put an army together for a resource point or the giant; or for a city, once he has agreed to what
// that takes: his own shield, and a horn against that of the other.
void raid(const WorldTarget& target);
void raid(const WorldTarget& city, const pb::SseBattleGrid& lord);

// For a list or a report, which may be old. The function gets the place as it is now, and its lord, if it is
// a city; it isn't called when the window has closed meanwhile, or when he has moved away, which the player
// is told.
using Place = std::function<void(const WorldTarget& now, const pb::SseBattleGrid& lord)>;
void lookAgain(Dialog& window, const WorldTarget& target, Place then);

}  // namespace korvalt
