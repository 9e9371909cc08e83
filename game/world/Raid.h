#pragma once

#include <functional>

#include "state/WorldData.h"
#include "ui/Dialog.h"

namespace korvalt {

// Scouting and attacking on the world map. The map, reports and the list of marked places all use these
// functions.

// Asks whether the player wants to pay for a scout, and sends the scout.
void offerScout(const WorldTarget& target, std::function<void()> sent = {});

// Lets the player put an army together against a resource point or the giant. Before he attacks a city, he
// must agree to lose his own shield, and to use a horn if the city has one.
void raid(const WorldTarget& target);
void raid(const WorldTarget& city, const pb::SseBattleGrid& lord);

// Asks the server for a place from a list or a report, which may be outdated. The function gets the place as
// it is now and, for a city, its lord. It isn't called if the window has closed meanwhile, or if the lord has
// moved away; then the player is told so.
using Place = std::function<void(const WorldTarget& now, const pb::SseBattleGrid& lord)>;
void lookAgain(Dialog& window, const WorldTarget& target, Place then);

}  // namespace korvalt
