#pragma once

#include <string_view>

#include "ui/View.h"

namespace korvalt {

// Shows a place of a ranking on a row: a "medal" for the first three, else "tx_rank". For 0, which means
// none, it shows the other text.
void showPlace(const View& row, int place, std::string_view otherwise = {});

}  // namespace korvalt
