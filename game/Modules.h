#pragma once

#include "base/Module.h"

namespace korvalt {

// Makes what the features need beyond their windows.
void makeGameModules(Modules& modules);

}  // namespace korvalt
