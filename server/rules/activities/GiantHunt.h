#pragma once

#include "server/Rules.h"
#include "server/events.pb.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

using Boss = Events::Boss;
// Null where he doesn't stand.
const Boss* bossAt(int region, int x, int y);

// What he throws at an army. Who doesn't come all alone gets away with few losses.
Army stonesOf(const Boss& boss, const Army& army);
// The army that stands before him takes of his life what it is strong. Returns the points.
int strikeBoss(Player& player, const Army& army);

// The evening is over.
void rewardHunter(Player& player);

}  // namespace korvalt::server
