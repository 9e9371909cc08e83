/*
 * Opens the activity until the time the server tells, and adds up the gems of the goals. A goal
 * that is reached but not collected counts in allGems() only.
 */
#include "game/activity/FirstDeeds/ActivityLimitWarData.h"

#include "game/activity/ActivityData.h"

namespace korvalt {

void FirstDeeds::told() { ActivityData->open(ActivityId::FirstDeeds, state().expiretime()); }

int FirstDeeds::collectedGems() const {
    int gems = 0;
    for (const Row deed : goals())
        if (goal(deed) == Goal::Taken) gems += deed.integer("GemNum");
    return gems;
}

int FirstDeeds::allGems() const {
    int gems = 0;
    for (const Row deed : goals()) gems += deed.integer("GemNum");
    return gems;
}

}  // namespace korvalt
