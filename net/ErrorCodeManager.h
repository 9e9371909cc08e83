#pragma once

#include "base/Module.h"
#include "base/Watcher.h"

namespace korvalt {

// Tells the player why the server refused something. Any message with a "result" other than 0 is a refusal.
// Its other handlers needn't tell the player; they only leave out what a success would do.
class RefusalAlerts : Watcher {
public:
    RefusalAlerts();
};

inline constinit Module<RefusalAlerts> ErrorCodeManager;

}  // namespace korvalt
