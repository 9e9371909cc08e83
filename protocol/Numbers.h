#pragma once

#include <algorithm>
#include <cstdint>

// Whatever a peer says, what a message counts is limited to more than any game has, with room to add as much
// again. What may exceed a billion travels in 64 bits. The decoders of all messages call these functions
// (protocol/numbers.sed): a look at each number after decoding would take longer than that itself.
namespace korvalt {

inline constexpr std::int32_t mostNumber = 1'000'000'000;
inline constexpr std::int64_t mostAmount = (std::int64_t{1} << 62) - 1;
// Levels are added up by the dozen, and looked up one by one.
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
