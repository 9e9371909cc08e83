#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// What places and scores of the arena bring every evening, and what the player may expect.
class RewardWindow : public Dialog {
public:
    RewardWindow();
};

}  // namespace korvalt
