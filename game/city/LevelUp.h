#pragma once

#include <string>

#include "engine/Node.h"
#include "state/CityData.h"

namespace korvalt {

// The line that tells that a building or a field has gained a level.
std::string levelUpText(const Construction& risen);

// Confetti on the board where a building or a field has gained a level, then a line that tells so.
void showLevelUp(engine::Node& board, engine::Vec2 place, const Construction& risen);

}  // namespace korvalt
