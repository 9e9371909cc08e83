#pragma once

#include "base/Watcher.h"
#include "ui/Dialog.h"

namespace korvalt {

// Celebrates the lord's new level, in three animations, and tells what it brings.
class PrestigeUpgradePanel : public Dialog {
public:
    explicit PrestigeUpgradePanel(int level);
};

// Opens it with each new level in place of the last one, once what has brought it was seen. The first levels
// come too fast to be celebrated.
struct LevelNews : Watcher {
    LevelNews();
};

}  // namespace korvalt
