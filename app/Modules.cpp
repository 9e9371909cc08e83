#include "app/Modules.h"

#include "app/Windows.h"
#include "base/Modules.h"
#include "game/Modules.h"
#include "net/Modules.h"
#include "state/DataManager.h"
#include "state/Modules.h"
#include "ui/Modules.h"

namespace korvalt {

void makeModules(Modules& modules) {
    makeBaseModules(modules);
    makeUiModules(modules);
    makeNetModules(modules);
    makeStateModules(modules);
    modules.make(DataManager);
    makeGameModules(modules);
    listWindows(*Windows);
}

}  // namespace korvalt
