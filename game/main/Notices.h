#pragma once

#include <deque>
#include <string>

#include "base/Watcher.h"
#include "engine/Handle.h"
#include "engine/Widget.h"

namespace korvalt {

// Rolls across the screen what the server tells all players, one notice after the other.
class RollingNotices : Watcher {
public:
    RollingNotices();

    void showRollingSubtitles(const std::string& notice);

private:
    void rollNext();

    std::deque<std::string> waiting_;
    engine::Handle<engine::Widget> strip_;  // while there is something to read
};

}  // namespace korvalt
