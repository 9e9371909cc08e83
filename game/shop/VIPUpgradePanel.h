#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// Tells the player of his new VIP level, and what it allows.
class VIPUpgradePanel : public Dialog {
public:
    explicit VIPUpgradePanel(int level);
};

}  // namespace korvalt
