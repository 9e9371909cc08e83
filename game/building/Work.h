#pragma once

#include <functional>
#include <string>

#include "state/ActionQueue.h"
#include "state/TechnologyData.h"
#include "ui/View.h"

namespace korvalt {

// Work that takes its time, as a page or the row of a queue shows it: how far it is or that it waits, and two
// buttons that finish it for gems or give it up, after a question each.
//     showWork(row, {.find = [=] { return SoilderData->actions(place).find(id); },
//                    .seconds = SoilderData->timeOf(order, place),
//                    .secondsPerGem = GameDataSpeed::soildercost,
//                    .speedUpQuestion = "KV_Barrack_TRAIN_SPEED",  // gets the price
//                    .cancelQuestion = "queue_cancel_train",
//                    .speedUp = [=] { SoilderData->speedUp(id, place); },
//                    .cancel = [=] { SoilderData->cancel(id, place); },
//                    .free = SoilderData->orders.free(idOf(place))});
struct Work {
    std::function<const TimedAction*()> find;  // null when it is over
    double seconds = 0;                        // that it takes in all
    int secondsPerGem = 60;
    const char *speedUpQuestion = "", *cancelQuestion = "";
    std::function<void()> speedUp, cancel;
    bool free = true;  // no request about it is on its way
};

// The names of the widgets that show it. The bar is a panel with "LoadingBar" and "Label"; the button for
// gems may have a "price". Where work can't be cancelled, the last name is null.
struct WorkWidgets {
    const char *bar = "jindutiao", *speedUp = "speedUpBtn", *cancel = "cancelBtn";
};

// Shows the work, or hides these widgets when there is none. Answers whether there is any.
bool showWork(const View& panel, const Work& work, const WorkWidgets& widgets = {});

// The work that raises a building or a technology by a level.
Work upgradeOf(int building);
Work researchOf(Technology type);
// What such work leads to: "Level 3 → 4".
std::string levelStep(int level);

}  // namespace korvalt
