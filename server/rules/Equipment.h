#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What generals wear, and what makes it stronger.
void addEquipmentRules(Rules& rules);

// How many pieces he can wear.
int placesOf(const pb::SseGeneral::General& general);

// Whether he may get another piece, of the thousands that one lord can have.
bool mayGetEquipment(const Player& player);
// The kind is a row of "Equipment". What the bag doesn't show is kept too, and the player is told. Refuses
// the request when he has all that he can have.
void giveEquipment(Player& player, int kind);
// Any kind of that quality: 1 green, 2 blue, 3 purple, 4 orange.
int anyEquipment(Player& player, int quality);
void giveAnyEquipment(Player& player, int quality);

}  // namespace korvalt::server
