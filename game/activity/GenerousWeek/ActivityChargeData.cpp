/*
 * Judges which rewards for bought gems are reached and which are taken. told() notes the day of
 * the server's state, and once that day is over, today's gems count as 0 while the week's total
 * stays.
 */
#include "game/activity/GenerousWeek/ActivityChargeData.h"

namespace korvalt {
namespace {

bool isDaily(const Row& reward) { return reward.integer("Type") == GenerousWeek::Daily; }

}  // namespace

bool GenerousWeek::isOpen() const { return ServerTimeData->serverNowTimeS() < state().endtime(); }

void GenerousWeek::look() {
    hasNews_ = false;
    markSeen();
}

void GenerousWeek::told() {
    hasNews_ = true;
    day_ = ServerTimeData->dateNow();
}

bool GenerousWeek::isReached(const Row& reward) const {
    const int gems = isDaily(reward) ? gemsToday() : state().totalpay();
    return gems >= reward.integer("GemNum");
}

bool GenerousWeek::isTaken(int reward) const {
    // A daily reward counts as taken only on the day of the server's message.
    const bool counts = isOfToday() || !isDaily(DBCManager->get("PayEventRewards", reward));
    return counts && std::ranges::count(state().takes(), reward) > 0;
}

}  // namespace korvalt
