#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What fights cost. It comes back by itself, and some can be bought every day.
void addEnergyRules(Rules& rules);

void gainEnergy(Player& player, int energy);
// Refuses the request when the player has too little.
void payEnergy(Player& player, int energy);

}  // namespace korvalt::server
