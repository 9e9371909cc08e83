#pragma once

#include "game/march/Formation.h"
#include "state/General.h"
#include "ui/View.h"

namespace korvalt {

// Shows an army on cards and in reports.

// Shows the general on "card" and his equipment on "equipment". `led` is how many soldiers he leads in each
// place of his army; the level of his lord adds some, if it is known. The lord's stars add more, but other
// players never learn of those.
void showLeader(const View& panel, const General& general, int led, int lordLevel = 0);
// Shows the guard of a resource point that nobody holds. The point's row of "Resource" tells how good he is.
void showGuard(const View& panel, const General& general, const Row& point);

// Shows one of the six places, "bing_1" to "bing_6". An unknown kind of soldier is shown as such.
void showPlace(const View& panel, int place, int soldier, int number);
template <class Soldiers>
void showSoldiers(const View& panel, const Soldiers& soldiers) {
    for (int i = 0; i < Formation::places; ++i)
        i < soldiers.size() ? showPlace(panel, i + 1, soldiers[i].index(), soldiers[i].num())
                            : showPlace(panel, i + 1, 0, 0);
}

}  // namespace korvalt
