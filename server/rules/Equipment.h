#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What generals wear, and what makes it stronger.
void addEquipmentRules(Rules& rules);

// How many pieces a general can wear.
int placesOf(const pb::SseGeneral::General& general);

// Whether the player may get another piece. He can have some thousands.
bool mayGetEquipment(const Player& player);
// Gives a piece; `kind` is a row of "Equipment". If the bag has no room to show it, it is kept anyway, and
// the player is told that the bag is full. Refuses the request when he can't have any more pieces.
void giveEquipment(Player& player, int kind);
// A random kind of that quality: 1 green, 2 blue, 3 purple, 4 orange.
int anyEquipment(Player& player, int quality);
void giveAnyEquipment(Player& player, int quality);

}  // namespace korvalt::server
