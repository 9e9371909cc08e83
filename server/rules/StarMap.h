#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The star map: the stars that a lord has lit, one after the other, and the values that he draws for them.
void addStarMapRules(Rules& rules);

void gainStarStones(Player& player, int stones);

// What the player's stars add: to an attribute of all generals, to the soldiers that they lead, and to the
// soldiers of an arm from 1 to 4.
enum class StarHelp { Strength = 1, Agility, Intelligence, Endurance, Soldiers };
int starBonus(const Player& player, StarHelp help);
int starLife(const Player& player, int arm);
int starAttack(const Player& player, int arm);

}  // namespace korvalt::server
