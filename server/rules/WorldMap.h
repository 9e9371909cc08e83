#pragma once

#include <vector>

#include "server/Land.h"
#include "server/Rules.h"

namespace korvalt::server {

// The map of a region as it is now: what stands there by nature, the cities of its players, who holds which
// resource point, and in the evening the stone giant.
void addWorldMapRules(Rules& rules);

// The id of the march that stays at home to defend the player's city.
inline constexpr int homeDefence = 1;

// From one tile to another, both included. Rows grow upward.
struct Area {
    int left, bottom, right, top;
};
std::vector<Land::Tile> look(int region, Area area);
// A tile of the player's region.
Land::Tile tileAt(const Player& player, int x, int y);

// An army that gathers at a gold mine holds all four tiles of it.
bool isGatheringAt(const pb::SseMarch::March& march, const Land::Tile& tile);

// Moves the player's city to any free tile.
void settle(Player& player);

// Lords who are new to the world can't be attacked, nor can those under a shield.
bool isBeginner(const Player& player);
// 0 without a shield.
int secondsOfShield(const Player& player);

}  // namespace korvalt::server
