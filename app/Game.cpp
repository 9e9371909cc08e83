#include "app/Game.h"

#include <stdexcept>

#include "app/Modules.h"
#include "base/DBCManager.h"
#include "host/Files.h"
#include "host/Log.h"
#include "host/Settings.h"

namespace korvalt {
namespace {

engine::StageSettings screen() {
    const host::Settings& settings = host::settings();
    host::setDebugFlag(settings.debug);
    if (!host::openFolders(settings.data, settings.home))
        throw std::runtime_error("the folder " + settings.home + " can't be written");
    return {"Korvalt", settings.size.width, settings.size.height, settings.headless};
}

}  // namespace

Game::Game() : stage_(screen()) {
    makeModules(modules_);
    DBCManager->loadAll();
}

}  // namespace korvalt
