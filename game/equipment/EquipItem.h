#pragma once

#include "state/General.h"
#include "ui/List.h"

namespace korvalt {

// The style of lists that show pieces of equipment in a grid.
constexpr ListStyle equipGrid{.columns = 6, .gap = 5};

// Shows the picture and the level of a piece of equipment in a cell, which has the layout "equip_item" or
// widgets of the same names.
//     showEquipItem(place.fillWith("equip_item"), item);
void showEquipItem(const View& cell, const Equipment& item);

// Shows what a piece does and who wears it, in a box with widgets named as in "equip_info".
void showEquipDetail(const View& box, const Equipment& item);

// Whether the general can change what he wears. If not, the player is told so.
bool checkAtHome(const General& general);

}  // namespace korvalt
