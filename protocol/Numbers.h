#pragma once

#include <algorithm>
#include <cstdint>

// Limits for the amounts, counts and levels in messages, whatever the other side sends. They are higher than
// anything in the game, and low enough that two numbers can be added. What may exceed a billion travels in 64
// bits. The decoders of all messages call these functions (protocol/numbers.sed): to check each number after
// decoding would take longer than the decoding itself.
namespace korvalt {

inline constexpr std::int32_t mostNumber = 1'000'000'000;
inline constexpr std::int64_t mostAmount = (std::int64_t{1} << 62) - 1;
// Levels have a lower limit, since dozens of levels are added up, and some code counts through all levels up
// to one.
inline constexpr std::int32_t mostLevel = 100'000;

constexpr std::int32_t numberWithin(std::uint32_t told) {
    return std::clamp(static_cast<std::int32_t>(told), -mostNumber, mostNumber);
}
constexpr std::int64_t numberWithin(std::uint64_t told) {
    return std::clamp(static_cast<std::int64_t>(told), -mostAmount, mostAmount);
}
constexpr std::int32_t levelWithin(std::uint32_t told) {
    return std::clamp(static_cast<std::int32_t>(told), -mostLevel, mostLevel);
}

}  // namespace korvalt
