/*
 * Answers whether and since when an activity runs, from its table row, the player's region and the
 * day that region was opened. The player's own date counts where it is ahead of the clock.
 */
#include "server/rules/activities/Calendar.h"

#include "base/Dates.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Lord.h"

namespace korvalt::server {

namespace {

// Now, or the beginning of the player's date where that is later.
std::int64_t momentOf(const Player& player) {
    const int date = dateOf(player);
    return date == dateNumber(player.now()) ? player.now() : endOfDate(date - 1);
}

}  // namespace

bool isRunning(const Player& player, int activity) {
    // A row without Display counts as shown.
    return tables().get("Activity", activity).integer("Display", 1) != 0 &&
           datesOf(player, activity).has(momentOf(player));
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
    const std::int64_t start = datesOf(player, activity).start, now = momentOf(player);
    // Day 1 lasts until one day after the start; from that very second on it is day 2.
    int day = 1;
    while (daysLater(start, day) <= now) ++day;
    return day;
}

}  // namespace korvalt::server
