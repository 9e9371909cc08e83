#pragma once

#include "base/Reward.h"
#include "ui/Dialog.h"

namespace korvalt {

// What was in a chest, in a burst. It closes by itself, or at a tap.
class ChestPrize : public Dialog {
public:
    explicit ChestPrize(const Reward& prize);
};

}  // namespace korvalt
