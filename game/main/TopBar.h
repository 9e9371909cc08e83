#pragma once

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// The player's resources, gems and energy, his name and his level, along the upper edge of the screen.
class TopBar : View, Watcher {
public:
    explicit TopBar(View screen);

private:
    void showResources();
    void showLord();
    void showEnergy();
    void showPlace();
};

}  // namespace korvalt
