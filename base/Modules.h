#pragma once

#include "base/Module.h"

namespace korvalt {

// Makes the modules of this folder, which the rest of the game stands on. The folders of host/Files.h must be
// open by then.
void makeBaseModules(Modules& modules);

}  // namespace korvalt
