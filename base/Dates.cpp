/*
 * Converts between seconds since 1970, date numbers and texts, in the device's time zone. The
 * calendar work is left to mktime, which carries days or months that are out of range into the
 * next ones and looks up summer time itself. The marks for what was seen today are built on the
 * same date texts and kept in the local store for each player.
 */
#include "base/Dates.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <chrono>
#include <ctime>
#include <string>

#include "base/Config.h"
#include "base/LocalStore.h"
#include "base/Strings.h"
#include "host/Clock.h"

namespace korvalt {
namespace {

std::chrono::sys_days days(int date) {
    using namespace std::chrono;
    // 20141001 is split into 2014, 10 and 1. These days know no time zone, so a day of 23 or 25
    // hours still counts as one in daysBetween().
    return year(date / 10000) / (date / 100 % 100) / (date % 100);
}

std::string format(std::int64_t seconds, const char* pattern) {
    const std::time_t time = seconds;
    std::tm local{};
    localtime_r(&time, &local);
    char text[64];
    // strftime returns the length, or 0 if the text doesn't fit, which gives an empty string.
    return {text, std::strftime(text, sizeof text, pattern, &local)};
}

std::string today() { return format(host::getTime(), "%Y/%m/%d"); }

}  // namespace

int dateNumber(std::int64_t seconds) {
    const std::time_t time = seconds;
    std::tm local{};
    localtime_r(&time, &local);
    return (local.tm_year + 1900) * 10000 + (local.tm_mon + 1) * 100 + local.tm_mday;
}

std::int64_t endOfDate(int date) {
    const auto part = [](int number) { return "/" + std::to_string(number); };
    // 20141231 becomes "2014/12/32", which is 1 January 2015. Adding 86400 seconds instead would
    // miss midnight on days when the clocks change.
    return parseTime(std::to_string(date / 10000) + part(date / 100 % 100) + part(date % 100 + 1));
}

int minuteOfDay(std::int64_t seconds) {
    const std::time_t time = seconds;
    std::tm local{};
    localtime_r(&time, &local);
    return local.tm_hour * 60 + local.tm_min;
}

std::int64_t daysLater(std::int64_t seconds, int days) {
    const std::time_t time = seconds;
    std::tm local{};
    localtime_r(&time, &local);
    local.tm_mday += days;
    // -1 lets mktime find out whether summer time holds on the new day. The old flag could shift
    // the result by an hour.
    local.tm_isdst = -1;
    return std::mktime(&local);
}

std::string dateAndTime(std::int64_t seconds) { return format(seconds, "%Y/%m/%d %X"); }

std::string dateAndMinute(std::int64_t seconds) { return format(seconds, "%Y/%m/%d %H:%M"); }

int daysBetween(int from, int to) { return static_cast<int>((days(to) - days(from)).count()); }

std::int64_t parseTime(std::string_view text) {
    if (text.empty()) return 0;
    const auto numbers = [parts = words(text)](size_t part, const char* separator) {
        std::array<int, 3> numbers{};
        if (part < parts.size()) {
            const auto pieces = words(parts[part], separator);
            for (size_t i = 0; i < std::min(pieces.size(), numbers.size()); ++i) {
                // Text that is no number, or too large for an int, leaves the 0 in place.
                std::from_chars(pieces[i].data(), pieces[i].data() + pieces[i].size(), numbers[i]);
                // Keeps the sums below, such as year - 1900, from overflowing.
                numbers[i] = std::clamp(numbers[i], -1'000'000, 1'000'000);
            }
        }
        return numbers;
    };
    const auto [year, month, day] = numbers(0, "/");
    const auto [hour, minute, second] = numbers(1, ":");
    std::tm local{};
    local.tm_year = year - 1900;
    local.tm_mon = month - 1;
    local.tm_mday = day;
    local.tm_hour = hour;
    local.tm_min = minute;
    local.tm_sec = second;
    local.tm_isdst = -1;
    // Failure (-1) and moments before 1970 both become 0, as for an empty text.
    return std::max<std::int64_t>(std::mktime(&local), 0);
}

// The mark is the date itself, so it expires at midnight without being cleared.
bool wasSeenToday(std::string_view key) { return LocalStore->getString(ownKey(key)) == today(); }

void markSeenToday(std::string_view key) {
    LocalStore->put(ownKey(key), today());
    // Sent after storing, so that a listener who asks wasSeenToday() gets the new answer.
    Config->dispather.send(activityFlash);
}

}  // namespace korvalt
