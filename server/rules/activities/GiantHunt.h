#pragma once

#include "server/Rules.h"
#include "server/events.pb.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

using Boss = Events::Boss;
// The stone giant on this tile; null when he isn't there.
const Boss* bossAt(int region, int x, int y);

// The stones that the giant throws, as an army to fight against. They are weaker than the army that attacks
// him. Only an army of a few soldiers may be beaten.
Army stonesOf(const Boss& boss, const Army& army);
// Takes as much of the giant's life as the army is strong. Returns the points for it.
int strikeBoss(Player& player, const Army& army);

// Called when the evening is over. Rewards the player if he is among the best.
void rewardHunter(Player& player);

}  // namespace korvalt::server
