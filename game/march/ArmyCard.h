#pragma once

#include "game/march/Formation.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// An army as cards and reports show it.

// Its general on "card", and what he wears on "equipment". He leads so many soldiers in each place of his
// army, and more by the level of his lord, if it was told; what the lord's stars add, others aren't told.
void showLeader(const View& panel, const General& general, int led, int lordLevel = 0);
// Who guards a resource point that nobody holds; he is as good as its row of "Resource" says.
void showGuard(const View& panel, const General& general, const Row& point);

// Its six places, "bing_1" to "bing_6", from 1. A soldier that isn't known has no name.
void showPlace(const View& panel, int place, int soldier, int number);
template <class Soldiers>
void showSoldiers(const View& panel, const Soldiers& soldiers) {
    for (int i = 0; i < Formation::places; ++i)
        i < soldiers.size() ? showPlace(panel, i + 1, soldiers[i].index(), soldiers[i].num())
                            : showPlace(panel, i + 1, 0, 0);
}

}  // namespace korvalt
