#include "state/Modules.h"

#include "state/CityData.h"
#include "state/ResourceData.h"
#include "state/TechnologyData.h"

namespace korvalt {

void makeStateModules(Modules& modules) {
    modules.make(ResourceData);
    modules.make(CityData);
    modules.make(TechnologyData);
}

}  // namespace korvalt
