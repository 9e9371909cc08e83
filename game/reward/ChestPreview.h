#pragma once

#include "state/DailyData.h"
#include "ui/View.h"

namespace korvalt {

// Shows on the four pictures of a row what a chest may hold. A tap explains a picture: the one thing that it
// stands for, or the whole list.
void showPreviews(const View& row, const DailyChest& chest);

}  // namespace korvalt
