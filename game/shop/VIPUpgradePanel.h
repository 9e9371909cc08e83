#pragma once

#include "base/Watcher.h"
#include "ui/Dialog.h"

namespace korvalt {

// Tells the player of his new VIP level, and what it allows.
class VIPUpgradePanel : public Dialog {
public:
    explicit VIPUpgradePanel(int level);
};

// Opens it with each new level, in place of the last one.
struct VipNews : Watcher {
    VipNews();
};

}  // namespace korvalt
