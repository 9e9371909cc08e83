/*
 * Makes the modules of base, ui, net, state and game in this fixed order, with DataManager between
 * the last two.
 */
#include "app/Modules.h"

#include "base/Modules.h"
#include "game/Modules.h"
#include "net/Modules.h"
#include "state/DataManager.h"
#include "state/Modules.h"
#include "ui/Modules.h"

namespace korvalt {

void makeModules(Modules& modules, NetworkDoors doors) {
    makeBaseModules(modules);
    makeUiModules(modules);
    makeNetModules(modules, std::move(doors));
    makeStateModules(modules);
    modules.make(DataManager);
    makeGameModules(modules);
}

}  // namespace korvalt
