#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Observer.h"

// Dates and times of day are those of the place where the device is. A date is the number yyyymmdd.
namespace korvalt {

int dateNumber(std::int64_t seconds);
// The midnight at the end of that date.
std::int64_t endOfDate(int date);
// Since midnight.
int minuteOfDay(std::int64_t seconds);

// The same time of day so many days later, even if the clocks are changed in between.
std::int64_t daysLater(std::int64_t seconds, int days);

// The number of days from one date to the other.
int daysBetween(int from, int to);

// The moment of a text such as "2014/10/01 10:30:00", whose time may be missing, in seconds since 1970; 0 for
// an empty text.
std::int64_t parseTime(std::string_view text);

// "2014/10/01 10:30:00"
std::string dateAndTime(std::int64_t seconds);
// "2014/10/01 10:30"
std::string dateAndMinute(std::int64_t seconds);

// These remember what this player has looked at today, so that its button flashes at most once a day.
bool wasSeenToday(std::string_view key);
void markSeenToday(std::string_view key);

// What may make the button of an activity flash, or stop flashing, has changed.
inline constexpr Event<> activityFlash{"activity_flash"};

}  // namespace korvalt
