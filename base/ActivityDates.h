#pragma once

#include <cstdint>
#include <optional>

#include "base/ActivityId.h"
#include "base/Table.h"

namespace korvalt {

// From one moment until just before another.
struct Span {
    std::int64_t start = 0, end = 0;
    bool has(std::int64_t now) const { return start <= now && now < end; }
};

// When an activity (a row of the table "Activity") runs for the players of a region that opened at the given
// moment, in server seconds. The client and the local server both use this function.
Span activityDates(const Row& row, int region, std::int64_t opened);

// The hours of the day in which an activity is open, in minutes since midnight. Most activities have no such
// hours.
std::optional<Span> activityHours(const Row& row);

}  // namespace korvalt
