#pragma once

#include <string>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/PlatformBase.h"

namespace korvalt {

// Tells the app store who is playing, and when he has stayed for some days or levels.
class GameController : Watcher {
public:
    GameController();

private:
    void countDays();
    void reach(Milestone milestone, const std::string& mark);
};

inline constinit Module<GameController> KorvaltController;

}  // namespace korvalt
