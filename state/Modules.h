#pragma once

#include "base/Module.h"

namespace korvalt {

// Makes the models of the player's state. They hear the server through Transport.
void makeStateModules(Modules& modules);

}  // namespace korvalt
