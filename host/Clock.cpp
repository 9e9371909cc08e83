/*
 * Tells the time passed in milliseconds and the time of day in seconds. While a ManualClock
 * exists, both come from it.
 */
#include "host/Clock.h"

#include <chrono>
#include <cmath>

namespace host {

namespace {

const auto processStart = std::chrono::steady_clock::now();
ManualClock* manual = nullptr;

}  // namespace

double getTimer() {
    if (manual) return manual->elapsed_;
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - processStart).count();
}

std::int64_t getTime() {
    if (manual) return static_cast<std::int64_t>(std::floor((manual->wall_ + manual->elapsed_) / 1000));
    return std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now())
        .time_since_epoch()
        .count();
}

std::int64_t getTimeMS() { return getTime() * 1000; }

ManualClock::ManualClock(std::int64_t time) : wall_(time * 1000.0) { manual = this; }

ManualClock::~ManualClock() { manual = nullptr; }

// Takes off the time already passed, since getTime adds it again: after 5000 ms, setTime(100)
// stores 95000, and getTime returns 100.
void ManualClock::setTime(std::int64_t time) { wall_ = time * 1000.0 - elapsed_; }

}  // namespace host
