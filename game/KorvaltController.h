#pragma once

#include <string>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/PlatformBase.h"

namespace korvalt {

// Tells the app store what it needs of each login: the packages on sale, and that a player has stayed.
class GameController : Watcher {
public:
    GameController();

private:
    void countDays();
    void reach(Milestone milestone, const std::string& key);
};

inline constinit Module<GameController> KorvaltController;

}  // namespace korvalt
