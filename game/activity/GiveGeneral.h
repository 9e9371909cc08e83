#pragma once

#include "game/activity/ActivityWindow.h"

namespace korvalt {

// A general as a gift, and the way to the tavern where she is earned.
class GiveGeneral : public ActivityWindow {
public:
    GiveGeneral();

private:
    void refresh() override;
};

}  // namespace korvalt
