#pragma once

#include "base/Module.h"

namespace korvalt {

// Makes what all folders above this one stand on. Needs the folders of host/Files.h to be open.
void makeBaseModules(Modules& modules);

}  // namespace korvalt
