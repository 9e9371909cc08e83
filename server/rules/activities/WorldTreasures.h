#pragma once

#include "base/Table.h"
#include "server/Rules.h"

namespace korvalt::server {

// The guards of a resource point are beaten. In some weeks they may leave equipment, as good as their point.
void findTreasure(Player& player, const Row& point, pb::PB_BattleProfile& battle);

}  // namespace korvalt::server
