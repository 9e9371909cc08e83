/*
 * Sorts deeds by the two id lists that the server has told, adds up their gems and orders a
 * reward; told() hands the expiry time on to ActivityData.
 */
#include "state/ActivityLimitWarData.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "state/ActivityData.h"

namespace korvalt {

FirstDeeds::FirstDeeds() : ToldActivity("ActivityLimitWarData") { thankFor<pb::SseNewUserMissionTake>(); }

void FirstDeeds::told() { ActivityData->open(id, state().expiretime()); }

Goal FirstDeeds::goal(const Row& deed) const {
    const int id = deed.integer("Id");
    // Asked first, so an id in both lists is Taken.
    if (std::ranges::count(state().awarded(), id) > 0) return Goal::Taken;
    return std::ranges::count(state().canaward(), id) > 0 ? Goal::Ready : Goal::Ahead;
}

int FirstDeeds::getAlreadyGetGemNum() const {
    // Rows of 10, 20 and 30 gems with the first two Taken give 30, where getActivityAllGemNum()
    // gives 60.
    int gems = 0;
    for (const Row deed : DBCManager->getAll("LimitFight"))
        if (goal(deed) == Goal::Taken) gems += deed.integer("GemNum");
    return gems;
}

int FirstDeeds::getActivityAllGemNum() const {
    int gems = 0;
    for (const Row deed : DBCManager->getAll("LimitFight")) gems += deed.integer("GemNum");
    return gems;
}

bool FirstDeeds::take(int deed) {
    pb::SceNewUserMissionTake request;
    request.set_id(deed);
    return orders.send(request, deed);
}

}  // namespace korvalt
