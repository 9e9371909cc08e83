#pragma once

#include "game/activity/ActivityWindow.h"

namespace korvalt {

// The night of pumpkins: the player fights for them here, and sees what can be made of them. While it is
// open, the end of any battle reminds him when they suffice.
class ActHalloweenWindow : public ActivityWindow {
public:
    ActHalloweenWindow();

private:
    void refresh() override;
};

}  // namespace korvalt
