#pragma once

#include "state/DailyData.h"
#include "ui/View.h"

namespace korvalt {

// Shows on the four pictures of a row what a chest may hold. A tap on a picture explains the single prize
// that it stands for, or lists all prizes of its kind.
void showPreviews(const View& row, const DailyChest& chest);

}  // namespace korvalt
