#pragma once

#include "base/Table.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// Fills what the cards of generals have in common, wherever they stand; a card may lack any of it. The
// layouts "general_card" and "general_equipment" are ready to be put into a panel:
//     showGeneral(row.fillWith("general_card"), general);

// Who he is, his quality, his stars and the soldiers that he leads. Who guards a resource point is as good as
// its row of "Resource" says.
void showGeneral(const View& card, const General& general, const Row& guarded = {});

// How far he is to the next level, on the "progressBar" and "textField" of a panel that hides at the last
// one.
void showExperience(const View& panel, const General& general);

// What he is good at, on "strengthTxt", "agileTxt", "brainsTxt" and "enduranceTxt".
void showAttributes(const View& panel, const General::Attributes& sum);

// The six places for equipment: what he wears, and which of them are locked. Who is in no table of generals
// has a quality of his own.
void showEquipment(const View& grid, const General& general, std::string_view quality = {});

}  // namespace korvalt
