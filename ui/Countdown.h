#pragma once

#include <cstdint>
#include <string_view>

#include "ui/View.h"

namespace korvalt {

// Shows how far some work is, until this server time: fills the "LoadingBar" of a panel and writes on its
// "Label" what is left. The panel appears with it. A second call takes the place of the first.
void countDown(const View& panel, std::int64_t end, double wholeSeconds);
void endCountDown(const View& panel);

// Keeps a label true that says how long something still lasts.
void showTimeLeft(const View& view, std::string_view label, std::int64_t end);

// The same to the second, for a panel, or a label alone, that is there only so long.
void showUntil(const View& panel, std::string_view label, std::int64_t end);

}  // namespace korvalt
