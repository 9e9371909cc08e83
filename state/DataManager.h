#pragma once

#include "base/Module.h"
#include "base/Watcher.h"

namespace korvalt {

// Beats once a second while the game is connected: lets resources and energy grow, tells the server that the
// player is still there, and reports the connection as lost when the server has gone silent. It starts with
// the first resources after a login and stops when the next login begins.
class ClientTick : Watcher {
public:
    ClientTick();

    void restoreOriginal() { next_.reset(); }

private:
    void begin();
    void beat();
    void heartBeat();

    Subscription next_;
    int untilGrowth_ = 0;                  // seconds
    double lastReply_ = 0, lastSent_ = 0;  // as host::getTimer() tells time
};

inline constinit Module<ClientTick> DataManager;

}  // namespace korvalt
