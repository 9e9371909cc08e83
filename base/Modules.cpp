/*
 * Fills the given set with five modules; restoreOriginal() later runs in this order, and they end
 * in the reverse one.
 */
#include "base/Modules.h"

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Language.h"
#include "base/LocalStore.h"
#include "base/ServerTimeData.h"

namespace korvalt {

void makeBaseModules(Modules& modules) {
    modules.make(LocalStore);
    modules.make(LanguageManager);
    modules.make(Config);
    modules.make(ServerTimeData);
    modules.make(DBCManager);
}

}  // namespace korvalt
