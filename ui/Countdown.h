#pragma once

#include <cstdint>
#include <string_view>

#include "ui/View.h"

namespace korvalt {

// Shows how far some work is that ends at this server time: fills the "LoadingBar" of a panel and writes on
// its "Label" what is left. The panel appears with it. A second call takes the place of the first.
void countDown(const View& panel, std::int64_t end, double wholeSeconds);
void endCountDown(const View& panel);

// Writes on a label how long something still lasts, and keeps that up to date.
void showTimeLeft(const View& view, std::string_view label, std::int64_t end);

// The same to the second. When the time is over, the panel is hidden; it may be the label itself.
void showUntil(const View& panel, std::string_view label, std::int64_t end);

}  // namespace korvalt
