#pragma once

#include <string>
#include <vector>

#include "base/Building.h"
#include "base/Table.h"

namespace korvalt {

// What the player reads.
std::string titleOf(Building type);
// What it gives at a level; of what isn't built yet, at the first.
std::string description(Building type, int level);

// What a level brings that the one before it hasn't: "Storage +39K", "New: Forge".
std::vector<std::string> gains(Building type, int level);

// What that level costs, needs and gives; an empty row above the top level.
Row levelRow(Building type, int level);
// What a building that stands gives.
Row standingRow(Building type, int level);
int topLevel(Building type);

}  // namespace korvalt
