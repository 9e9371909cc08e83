#pragma once

#include "base/Module.h"

namespace korvalt {

// Makes what every screen stands on: the look, the animations, the layers, the dialogs. Needs a stage and the
// modules of base/.
void makeUiModules(Modules& modules);

}  // namespace korvalt
