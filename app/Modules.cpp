#include "app/Modules.h"

#include "base/Modules.h"
#include "ui/Modules.h"

namespace korvalt {

void makeModules(Modules& modules) {
    makeBaseModules(modules);
    makeUiModules(modules);
}

}  // namespace korvalt
