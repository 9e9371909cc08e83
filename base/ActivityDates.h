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

// When a row of the table "Activity" runs for players of a region that opened at that moment, in server
// seconds. Client and server ask this one.
Span activityDates(const Row& row, int region, std::int64_t opened);

// The hours of each day in which there is something to do, as minuteOfDay() tells them. Most activities have
// none.
std::optional<Span> activityHours(const Row& row);

}  // namespace korvalt
