#pragma once

#include "base/Watcher.h"
#include "ui/View.h"

namespace korvalt {

// Holds the place of the main screen: tells who the player is, and what of the player's state has arrived.
class ArrivalScene : View, Watcher {
public:
    ArrivalScene();

private:
    void refresh();
};

}  // namespace korvalt
