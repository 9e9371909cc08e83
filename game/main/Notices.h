#pragma once

#include <deque>
#include <string>

#include "base/Watcher.h"
#include "engine/Handle.h"
#include "engine/Widget.h"

namespace korvalt {

// Notices that the server sends to all players. They roll across the screen, one after the other.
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
