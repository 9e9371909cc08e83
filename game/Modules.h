#pragma once

#include "base/Module.h"

namespace korvalt {

// Makes the modules of all features.
void makeGameModules(Modules& modules);

}  // namespace korvalt
