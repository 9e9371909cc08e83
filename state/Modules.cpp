#include "state/Modules.h"

#include "state/ResourceData.h"

namespace korvalt {

void makeStateModules(Modules& modules) { modules.make(ResourceData); }

}  // namespace korvalt
