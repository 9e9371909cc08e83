#include "server/rules/activities/Calendar.h"

#include "base/ActivityDates.h"
#include "server/Tables.h"
#include "server/World.h"

namespace korvalt::server {

bool isRunning(const Player& player, int activity) {
    const Row row = tables().get("Activity", activity);
    return row.integer("Display", 1) != 0 &&
           activityDates(row, player.region(), world().opened(player.region())).has(player.now());
}

void requireRunning(const Player& player, int activity) {
    require(isRunning(player, activity), Refusal::ActivityOver);
}

}  // namespace korvalt::server
