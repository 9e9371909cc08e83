#pragma once

#include <string>
#include <vector>

#include "base/Language.h"

namespace korvalt {

// An amount as short as screens show it: 9999, 12.3K, 1.5M.
std::string shortNumber(double amount);

// A duration as "01:02:05", "05:00" or "00:07", or with the player's words for hours, minutes and seconds.
// Without zeroMinutes, 0 minutes are left out: an hour and five seconds are "01:05".
enum class TimeUnits { Colons, Words };
std::string durationText(double seconds, TimeUnits units = TimeUnits::Colons, bool zeroMinutes = true);

// Days, hours and minutes, for what lasts long.
std::string longDurationText(double seconds);

enum class Currency { Gold = 1, Gem = 2 };
std::string currencyName(Currency currency);
std::string someOf(Currency currency);  // as it is written within a sentence

// "Level 5", "5级".
std::string levelText(int level);

// The text of a record that the server sends (PB_TemplateText). The record holds either the text itself, or
// the key of a text and a record for each of its places. A text may use a place twice, so without a limit a
// few nested records could fill the memory.
template <class TemplateText>
std::string toldText(const TemplateText& record) {
    constexpr size_t longest = 10'000;  // more than any real text has
    if (!record.text().empty() || record.dickey().empty()) return record.text();
    std::vector<std::string> arguments;
    for (const auto& param : record.param()) arguments.push_back(toldText(param));
    return fill(phrase(record.dickey()), arguments, longest);
}

}  // namespace korvalt
