#pragma once

#include "base/Module.h"
#include "base/Watcher.h"

namespace korvalt {

// The pulse of a connected game, once a second: resources and energy grow, the server hears that the player
// is still there, and one that has gone silent counts as lost. It beats from the first resources after a
// login until the next one begins.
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
