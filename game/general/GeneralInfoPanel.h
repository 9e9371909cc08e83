#pragma once

#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// The details of one of the player's generals: his experience, his equipment and his attributes. They lie in
// the part "x_jiangling" of an opened row; call it again whenever the general has changed.
//     generals_.opens("toggleBtn", "x_jiangling", [](ListRow part, const General&) {
//         return [part](const General& general) { showGeneralInfo(part, general); };
//     });
void showGeneralInfo(const View& part, const General& general);

// Only the battle value of his equipment, and his attributes.
void showAttributes(const View& part, const General& general);

}  // namespace korvalt
