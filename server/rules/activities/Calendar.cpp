#include "server/rules/activities/Calendar.h"

#include "server/Tables.h"
#include "server/World.h"

namespace korvalt::server {

bool isRunning(const Player& player, int activity) {
    return tables().get("Activity", activity).integer("Display", 1) != 0 &&
           datesOf(player, activity).has(player.now());
}

void requireRunning(const Player& player, int activity) {
    require(isRunning(player, activity), Refusal::ActivityOver);
}

Span datesOf(const Player& player, int activity) {
    return activityDates(tables().get("Activity", activity), player.region(),
                         world().opened(player.region()));
}

int dayOf(const Player& player, int activity) {
    constexpr int day = 86'400;
    if (!isRunning(player, activity)) return 0;
    return static_cast<int>((player.now() - datesOf(player, activity).start) / day) + 1;
}

}  // namespace korvalt::server
