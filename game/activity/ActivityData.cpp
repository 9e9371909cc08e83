/*
 * Works out which activities run now and from when to when. running() filters the table with
 * isRunning(), which compares the server's time with spanOf(). A span told by the model comes
 * first, then an end set by open(), and last the row's own dates for this region and server.
 */
#include "game/activity/ActivityData.h"

#include "base/DBCManager.h"
#include "base/ServerTimeData.h"
#include "game/activity/TimedActivity.h"
#include "net/IODefines.h"
#include "net/ServerData.h"

namespace korvalt {

std::vector<Row> ActivityCalendar::running() const {
    std::vector<Row> running;
    const Table& table = DBCManager->getAll("Activity");
    // Testing before the decrement keeps the unsigned index from wrapping: three rows are visited
    // as 2, 1, 0, and an empty table not at all.
    for (size_t i = table.size(); i-- > 0;)
        if (isRunning(table[i])) running.push_back(table[i]);
    return running;
}

bool ActivityCalendar::isRunning(const Row& row) const {
    // A row without "Display" counts as listed; one with 0 must have been opened by the server.
    const bool isListed = row.integer("Display", 1) != 0 || openUntil_.contains(row.integer("Id"));
    return isListed && spanOf(row).has(ServerTimeData->serverNowTimeS());
}

Span ActivityCalendar::spanOf(const Row& row) const {
    if (const TimedActivity* model = getModel(row))
        if (const auto own = model->toldSpan()) return *own;
    // An entry without an end only lists the row, and its dates are still taken from the table.
    if (const auto open = openUntil_.find(row.integer("Id")); open != openUntil_.end() && open->second)
        return {0, *open->second};
    const int region = IODefines->region;
    return activityDates(row, region, ServerData->getServerOpenTime(region));
}

std::int64_t ActivityCalendar::endOf(int id) const {
    const Row row = DBCManager->get("Activity", id);
    return row ? spanOf(row).end : 0;
}

TimedActivity* ActivityCalendar::getModel(const Row& row) const {
    const auto model = models_.find(row.text("modelClass"));
    return model == models_.end() ? nullptr : model->second;
}

}  // namespace korvalt
