#pragma once

#include <cmath>
#include <cstdint>

#include "base/DBCManager.h"

namespace korvalt {

// What a speed of production brings in an hour. Rounded, since speeds have only four decimals: 880 an hour
// are told as 0.2444 a second.
inline std::int64_t perHour(double perSecond) { return std::llround(perSecond * 3600); }

// How much the soldiers of an army carry home.
template <class Soldiers>
double loadOf(const ConfigTables& tables, const Soldiers& army) {
    double load = 0;
    for (const auto& some : army) load += some.num() * tables.get("Soilder", some.index()).number("Capacity");
    return load;
}

}  // namespace korvalt
