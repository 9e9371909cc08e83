/*
 * Keeps the server's time as a distance from the device's clock, set by reset() and added again at
 * each reading.
 */
#include "base/ServerTimeData.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "base/Dates.h"
#include "host/Clock.h"

namespace korvalt {

void ServerClock::reset(std::int64_t serverTime) { ahead_ = serverTime - host::getTime(); }

std::int64_t ServerClock::serverNowTimeS() const { return host::getTime() + ahead_; }

// Limited while still in 64 bits, so a very distant time gives INT_MAX.
int ServerClock::secondsUntil(std::int64_t time) const {
    return static_cast<int>(std::clamp<std::int64_t>(time - serverNowTimeS(), 0, INT_MAX));
}

// The fraction counts from the first call that sees a new second, and stops at 1.
double ServerClock::exactNow() {
    const std::int64_t second = serverNowTimeS();
    if (std::exchange(second_, second) != second) began_ = host::getTimer();
    return static_cast<double>(second) + std::min(1., (host::getTimer() - began_) / 1000);
}

int ServerClock::dateNow() const { return dateNumber(serverNowTimeS()); }

}  // namespace korvalt
