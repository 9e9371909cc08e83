#include "server/rules/activities/Calendar.h"

#include "base/Dates.h"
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
    if (!isRunning(player, activity)) return 0;
    const std::int64_t start = datesOf(player, activity).start;
    int day = 1;
    while (daysLater(start, day) <= player.now()) ++day;
    return day;
}

}  // namespace korvalt::server
