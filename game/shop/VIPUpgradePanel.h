#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// Tells the player his new VIP level and its benefits.
class VIPUpgradePanel : public Dialog {
public:
    explicit VIPUpgradePanel(int level);
};

}  // namespace korvalt
