#pragma once

#include <cmath>
#include <cstdint>

namespace korvalt {

// What a yield brings in an hour. Rounded, since a speed is exact to a ten-thousandth only: 880 an hour are
// told as 0.2444 a second.
inline std::int64_t perHour(double perSecond) { return std::llround(perSecond * 3600); }

}  // namespace korvalt
