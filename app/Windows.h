#pragma once

#include "ui/Windows.h"

namespace korvalt {

// All windows that are opened by name: by buildings, menus, tables and tasks.
// WindowsTest tries each of them.
void listWindows(WindowList& windows);

}  // namespace korvalt
