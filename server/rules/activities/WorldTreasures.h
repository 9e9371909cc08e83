#pragma once

#include "base/Table.h"
#include "server/Rules.h"

namespace korvalt::server {

// Called when the guards of a resource point are beaten. In some weeks they may leave equipment, whose
// quality depends on the point.
void findTreasure(Player& player, const Row& point, pb::PB_BattleProfile& battle);

}  // namespace korvalt::server
