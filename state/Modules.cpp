#include "state/Modules.h"

#include "state/CityData.h"
#include "state/ResourceData.h"

namespace korvalt {

void makeStateModules(Modules& modules) {
    modules.make(ResourceData);
    modules.make(CityData);
}

}  // namespace korvalt
