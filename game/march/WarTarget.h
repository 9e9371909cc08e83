#pragma once

#include <string>

#include "game/march/Formation.h"
#include "state/WorldData.h"

namespace korvalt {

// What an army sets out for.
struct WarTarget {
    enum Kind {
        World,  // somewhere on the map
        Campaign,
        Tower,
        Arena,
        Halloween,
    } kind = World;

    WorldTarget place = {};
    // To help defend the city there, or to break its shield, for which the player has an item.
    bool help = false, force = false;
    int fightPoint = 0;      // of the campaign, or of Halloween
    std::string rival = {};  // in the arena
    int revenge = 0;         // in the arena: the report of the lost defence that the player avenges
};

// Asks the server to let the army go, or to post it as the defence of the city. False when nothing could be
// sent. The result comes later: for marches by BattleData, for other fights by their features.
bool sendArmy(const WarTarget& target, int general, const Formation& army);
bool sendDefence(int general, const Formation& army);

}  // namespace korvalt
