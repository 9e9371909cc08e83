#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// Celebrates the lord's new level, in three animations, and tells what it brings.
class PrestigeUpgradePanel : public Dialog {
public:
    explicit PrestigeUpgradePanel(int level);
};

}  // namespace korvalt
