#pragma once

#include <string>

#include "base/Module.h"
#include "base/Watcher.h"

namespace korvalt {

// Tells the login server how far players get. Nobody waits for an answer.
class Statistics : Watcher {
public:
    Statistics();
    void restoreOriginal() { level_ = -1; }

    // A moment of the game: "newhand_1_3".
    void web(const std::string& event, const std::string& extra = "0");
    // A login at an app store, with the device as that store's kit calls it.
    void store(const std::string& device, const std::string& event);
    // A step of the start-up: "startupDownload".
    void startup(const std::string& tag);

private:
    int level_ = -1;      // of the lord
    std::string launch_;  // a number for all steps of this start
};

inline constinit Module<Statistics> statisticsManager;

}  // namespace korvalt
