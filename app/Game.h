#pragma once

#include <cstdint>
#include <optional>

#include "base/Module.h"
#include "base/Watcher.h"
#include "engine/Stage.h"
#include "game/login/Startup.h"

namespace korvalt {

// The whole client: its folders, its screen, its modules, and the way in.
class Game : Watcher {
public:
    // Begins with the logo.
    Game();
    void run() { stage_.run(); }

private:
    void updated();
    void enter();
    void background(bool away);

    engine::Stage stage_;
    Modules modules_;
    std::optional<Startup> startup_;
    Subscription entering_, startupEnds_;
    std::int64_t awaySince_ = 0;  // 0 while the player is here
};

}  // namespace korvalt
