#pragma once

#include "ui/DialogManager.h"

namespace korvalt {

// Celebrates the lord's new level, in three animations, and tells what it brings.
class PrestigeUpgradePanel : public Dialog {
public:
    explicit PrestigeUpgradePanel(int level);

    // In place of the last one, once what has brought it was seen. The first levels come too fast to be
    // celebrated.
    static void showPopUp(int level);
};

}  // namespace korvalt
