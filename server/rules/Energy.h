#pragma once

#include "server/Rules.h"

namespace korvalt::server {

void gainEnergy(Player& player, int energy);
// Refuses the request when the player has too little.
void payEnergy(Player& player, int energy);

}  // namespace korvalt::server
