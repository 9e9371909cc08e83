#pragma once

#include "state/General.h"
#include "ui/List.h"

namespace korvalt {

// The style of lists that show pieces of equipment in a grid.
constexpr ListStyle equipGrid{.columns = 6, .gap = 5};

// A piece of equipment in a cell, made from the layout "equip_item" or with its names: picture and level.
//     showEquipItem(place.fillWith("equip_item"), item);
void showEquipItem(const View& cell, const Equipment& item);

// What it is and does, and who wears it, in a box with the names of "equip_info".
void showEquipDetail(const View& box, const Equipment& item);

// Whether the general can change what he wears. If not, the player is told so.
bool checkAtHome(const General& general);

}  // namespace korvalt
