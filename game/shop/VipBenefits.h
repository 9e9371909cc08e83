#pragma once

#include <string_view>

#include "state/VipData.h"
#include "ui/ColoredText.h"
#include "ui/View.h"

namespace korvalt {

// How many more gems make which level, put into the text of a key.
ColoredText wayToNextLevel(std::string_view key);
// Adds what the level allows to a list of a layout, a line each.
void addBenefits(const View& list, int level);

}  // namespace korvalt
