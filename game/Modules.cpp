#include "game/Modules.h"

#include "game/Announcer.h"

namespace korvalt {

void makeGameModules(Modules& modules) { modules.make(Announcer); }

}  // namespace korvalt
