#pragma once

#include "game/building/RequirementList.h"
#include "ui/DialogManager.h"

namespace korvalt {

// Tells in a box what a level of a building needs, and whether the player has it.
class BuildingInfoWindow : public Dialog {
public:
    explicit BuildingInfoWindow(const Row& level);

    // Opens the box, and closes that of another level first.
    static void alert(const Row& level);
};

}  // namespace korvalt
