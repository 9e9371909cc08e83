#pragma once

#include "ui/DialogManager.h"

namespace korvalt {

// Tells the player of his new VIP level, and what it allows.
class VIPUpgradePanel : public Dialog {
public:
    explicit VIPUpgradePanel(int level);

    // In place of the last one.
    static void showPopUp(int level);
};

}  // namespace korvalt
