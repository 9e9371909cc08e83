#pragma once

#include <vector>

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// A column of buttons at the right edge. They tell how much is being built, researched, trained and forged,
// and lead to the windows for it. The column can be folded up.
class QueueMenu : View, Watcher {
public:
    QueueMenu(View screen, bool open);

    bool isOpen() const { return open_; }

private:
    enum class Entry { Buffs, Research, Training, Forge, Building, BuyQueue };

    // Shows each queue that the player has, and how much of it is in use.
    void refresh();
    void open(bool open);
    void showToggle();
    void arrange(bool slide);

    std::vector<Entry> shown_;  // from top to bottom
    bool open_;
};

}  // namespace korvalt
