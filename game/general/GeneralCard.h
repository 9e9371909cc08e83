#pragma once

#include "base/Table.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// Fills what the cards of generals have in common, wherever they stand; a card may lack any of it. The
// layouts "general_card" and "general_equipment" are ready to be put into a panel:
//     showGeneral(row.fillWith("general_card"), general);

// His picture and name, his quality, his stars and the soldiers that he leads. For the guard of a resource
// point pass its row of "Resource", which says how good he is.
void showGeneral(const View& card, const General& general, const Row& guarded = {});

// His experience towards the next level, on the "progressBar" and "textField" of a panel. At the last level
// the panel is hidden.
void showExperience(const View& panel, const General& general);

// His attributes, on "strengthTxt", "agileTxt", "brainsTxt" and "enduranceTxt".
void showAttributes(const View& panel, const General::Attributes& sum);

// The six places for equipment: what he wears, and which of them are locked. For a general who is in no
// table, pass his quality. The cells are named "jineng_1" to "jineng_6", or begin as `cells` says.
void showEquipment(const View& grid, const General& general, std::string_view quality = {},
                   const std::string& cells = "jineng_");

}  // namespace korvalt
