/*
 * Makes the short texts in which the player sees amounts, durations, currencies and levels.
 * Numbers are limited to a range before they are cast to integers, and units and words come from
 * phrase(), so they follow the phrase tables.
 */
#include "base/Format.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>

namespace korvalt {

std::string shortNumber(double amount) {
    // Written as a negation so that NaN ends here too.
    if (!(amount < 1e15)) return "$$$$";
    const auto whole = static_cast<std::int64_t>(std::floor(std::max(amount, -1e15)));
    if (whole < 10'000) return std::to_string(whole);
    std::int64_t place = 1;  // of the third digit; the digits after it are cut off, not rounded
    while (whole / place >= 1000) place *= 10;
    // 1234567 has the place 10000 and is shown as 1230000, that is 1.23 and M. Cutting off never
    // shows a player more than he has.
    const auto shown = static_cast<double>(whole / place * place);
    constexpr struct {
        double size;
        char letter;
    } units[] = {{1e12, 'T'}, {1e9, 'B'}, {1e6, 'M'}, {1e3, 'K'}};
    // At least 10,000 is left here, so K fits if nothing larger does, and the search always finds
    // a unit.
    const auto unit =
        *std::find_if(std::begin(units), std::end(units), [=](auto u) { return shown >= u.size; });
    return std::string(TextArgument(shown / unit.size)) + unit.letter;
}

std::string durationText(double seconds, TimeUnits units, bool zeroMinutes) {
    // A countdown that has run out stays at 0.
    const auto whole = static_cast<std::int64_t>(std::clamp(seconds, 0.0, 1e12));
    const bool words = units == TimeUnits::Words;
    const auto part = [](std::int64_t number, const std::string& unit) {
        return (number < 10 ? "0" : "") + std::to_string(number) + unit;
    };
    std::string result;
    // Hours aren't split into days: 90061 seconds give 25:01:01.
    if (whole >= 3600) result += part(whole / 3600, words ? phrase("KV_H") : ":");
    if (const auto minutes = whole / 60 % 60; minutes > 0 || zeroMinutes)
        result += part(minutes, words ? phrase("KV_M") : ":");
    return result + part(whole % 60, words ? phrase("KV_S") : "");
}

std::string longDurationText(double seconds) {
    const auto minutes = static_cast<std::int64_t>(std::clamp(seconds, 0.0, 1e12)) / 60;
    // 100000 seconds are 1666 whole minutes: 1 day, 3 hours and 46 minutes.
    return phrase("KV_Activity_ChargeLimit_time", minutes / 1440, minutes / 60 % 24, minutes % 60);
}

std::string currencyName(Currency currency) {
    return phrase(currency == Currency::Gold ? "KV_Gold" : "KV_GEM");
}

std::string someOf(Currency currency) {
    return phrase(currency == Currency::Gold ? "KV_Gold.some" : "KV_GEM.some");
}

std::string levelText(int level) { return phrase("KV_LEVEL0", level); }

}  // namespace korvalt
