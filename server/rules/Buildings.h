#pragma once

#include "base/Table.h"
#include "server/Rules.h"

namespace korvalt::server {

// What stands in the city, and the builders who raise it by a level.
void addBuildingRules(Rules& rules);

// The level of a building, or of the highest of several fields. 0 while there is none.
int levelOf(const Player& player, pb::SseCity::Type building);
// Where a table asks for the level of the barracks, the higher of the two counts.
int barracksOf(const Player& player);

// What a building's level costs, needs and gives; an empty row where there is no such level.
Row levelRow(const pb::SseCity::Construction& building);
Row nextLevelRow(const pb::SseCity::Construction& building);

// Refuses the request when the player hasn't reached the levels that a row asks for: "CastleLevel" and the
// like. The prefix stands before the columns' names: "Train", "Upgrade".
void requireLevels(const Player& player, const Row& row, const std::string& prefix = "");

}  // namespace korvalt::server
