#pragma once

#include "base/Module.h"
#include "net/Modules.h"

namespace korvalt {

// All modules, in the order in which they are made and reset.
void makeModules(Modules& modules, NetworkDoors doors = {});

}  // namespace korvalt
