#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

// Tells that guards of resource points leave equipment, and leads to the world map.
class WorldEquipWindow : public BaseWindow {
public:
    WorldEquipWindow();
};

}  // namespace korvalt
