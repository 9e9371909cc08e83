#pragma once

#include "protocol/union.pb.h"
#include "server/Rules.h"
#include "server/alliances.pb.h"

namespace korvalt::server {

// How much a technology of his alliance helps the player's soldiers, in percent.
int allianceBonus(const Player& player, pb::SseUnionCity::TechnologyType technology);

// The city of a new alliance: its hall has this level, and all technologies are at 0.
void openCity(Alliance& alliance, int level);

// Raises the hall (0) or a technology. False when it can't rise.
bool raise(Alliance& alliance, int building, int progress, int now);

}  // namespace korvalt::server
