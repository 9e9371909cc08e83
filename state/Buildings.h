#pragma once

#include <string>
#include <vector>

#include "base/Building.h"
#include "base/Table.h"

namespace korvalt {

// The name of a building, for the player.
std::string titleOf(Building type);
// Describes what a building gives at a level, or at the first level if it isn't built yet.
std::string description(Building type, int level);

// What a level adds to the one before it: "Storage +39K", "New: Forge".
std::vector<std::string> gains(Building type, int level);

// What that level costs, needs and gives; an empty row above the top level.
Row levelRow(Building type, int level);
// What a building gives at the level that it has. Above the last row of the table, that row counts.
Row standingRow(Building type, int level);
int topLevel(Building type);

}  // namespace korvalt
