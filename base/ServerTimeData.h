#pragma once

#include <cstdint>

#include "base/Module.h"

namespace korvalt {

// The server's clock, which all times of messages and models follow, in seconds. Set at each login; in
// between the device's wall clock carries it on, also while the device sleeps.
class ServerClock {
public:
    void reset(std::int64_t serverTime);
    std::int64_t serverNowTimeS() const;
    std::int64_t serverNowTimeMS() const { return serverNowTimeS() * 1000; }
    // 0 when that time has passed.
    int secondsUntil(std::int64_t time) const;
    // With the part of the second that has passed, for what moves evenly by this clock.
    double exactNow();
    // The date there is now where the player is, as the number yyyymmdd.
    int dateNow() const;
    // Whether what the server has told of that date still holds. Its own day may have begun earlier than
    // here.
    bool isToday(int date) const { return date >= dateNow(); }

    void restoreOriginal() { ahead_ = 0; }

private:
    std::int64_t ahead_ = 0;   // of the device
    std::int64_t second_ = 0;  // that exactNow() has told last, and when that began, by getTimer()
    double began_ = 0;
};

inline constinit Module<ServerClock> ServerTimeData;

}  // namespace korvalt
