#pragma once

#include <string_view>

#include "state/VipData.h"
#include "ui/ColoredText.h"
#include "ui/View.h"

namespace korvalt {

// The text of a key, with the number of gems that are missing for the next level, and that level.
ColoredText wayToNextLevel(std::string_view key);
// Adds the benefits of a level to a list of a layout, one line each.
void addBenefits(const View& list, int level);

}  // namespace korvalt
