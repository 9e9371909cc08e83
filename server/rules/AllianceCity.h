#pragma once

#include "protocol/union.pb.h"
#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// Each technology helps all members with one thing.
enum class AllianceHelps { Food = 1, Wood, Stone, Iron, Gold, Attack, Wounded, March };
// In percent.
int allianceBonus(const Player& player, AllianceHelps with);

// As it is when the hall has reached a level: all technologies stand there, some still closed.
void openCity(Alliance& alliance, int level);

// Raises the hall (0) or a technology. False when it can't rise.
bool raise(Alliance& alliance, int building, int progress, int now);

}  // namespace korvalt::server
