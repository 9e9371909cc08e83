#pragma once

#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// All about one of the player's generals: what he learns, wears and is good at. In the part "x_jiangling" of
// a row that has opened, again whenever anything of him has changed.
//     generals_.opens("toggleBtn", "x_jiangling", [](ListRow part, const General&) {
//         return [part](const General& general) { showGeneralInfo(part, general); };
//     });
void showGeneralInfo(const View& part, const General& general);

// Of that only the battle value of his equipment, and what he is good at.
void showAttributes(const View& part, const General& general);

}  // namespace korvalt
