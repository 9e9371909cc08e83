/*
 * Turns the columns of an activity's row into spans. Days counted from the server's opening come
 * first, then the dates of the matching region, then the general dates. The daily hours are read
 * apart from these, as minutes.
 */
#include "base/ActivityDates.h"

#include <cstdlib>
#include <string>

#include "base/Dates.h"
#include "base/Strings.h"

namespace korvalt {
namespace {

constexpr int hour = 60, day = 24 * hour;  // minutes

// Of a time such as "20:30".
int minutesOf(const std::string& text) {
    const auto parts = words(text, ":");
    return parts.empty()
               ? 0
               : std::atoi(parts[0].c_str()) * hour + (parts.size() > 1 ? std::atoi(parts[1].c_str()) : 0);
}

}  // namespace

Span activityDates(const Row& row, int region, std::int64_t opened) {
    if (row.has("AfterServerOpened_ST")) {
        const int first = row.integer("AfterServerOpened_ST");
        // Both numbers count from the opening: 2 and 3 for a server opened on 1 January give 3
        // January until 6 January.
        return {daysLater(opened, first), daysLater(opened, first + row.integer("AfterServerOpened_ET"))};
    }
    const auto dates = [&](const std::string& prefix, const std::string& number) {
        return Span{parseTime(row.text(prefix + "StartTime" + number)),
                    parseTime(row.text(prefix + "EndTime" + number))};
    };
    // The first empty RegionN ends the search, so regions behind a gap aren't found. A match
    // without dates gives 0 to 0, which contains no moment, and not the general dates.
    for (int number = 1; row.has("Region" + std::to_string(number)); ++number)
        if (row.integer("Region" + std::to_string(number)) == region)
            return dates("Region", std::to_string(number));
    return dates("", "");
}

std::optional<Span> activityHours(const Row& row) {
    const std::string start = row.text("ActStartTime"), end = row.text("ActEndTime");
    if (start.empty()) return std::nullopt;
    // Without an end it stays open until midnight, 1440, one more than the last minute of a day.
    return Span{minutesOf(start), end.empty() ? day : minutesOf(end)};
}

}  // namespace korvalt
