#pragma once

#include "base/Module.h"
#include "engine/Stage.h"

namespace korvalt {

// The whole client: its folders, its screen, its modules, and the way in.
class Game {
public:
    Game();
    void run() { stage_.run(); }

private:
    engine::Stage stage_;
    Modules modules_;
};

}  // namespace korvalt
