#pragma once

#include "ui/Windows.h"

namespace korvalt {

// Adds the windows that nobody opens by name, each with something to show.
void addOtherWindows(WindowList& windows);

}  // namespace korvalt
