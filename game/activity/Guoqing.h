#pragma once

#include "game/activity/ActivityWindow.h"

namespace korvalt {

// The fair: today's gift and today's bargain, and tomorrow's once that is bought.
class Guoqing : public ActivityWindow {
public:
    Guoqing();

private:
    void refresh() override;
    void showGift();
    void showBargain();
};

}  // namespace korvalt
