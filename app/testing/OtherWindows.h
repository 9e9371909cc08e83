#pragma once

#include <string>
#include <vector>

#include "ui/Windows.h"

namespace korvalt {

// Adds the windows that nobody opens by name, each with something to show.
void addOtherWindows(WindowList& windows);
// The names of these and all others.
std::vector<std::string> allWindows();

}  // namespace korvalt
