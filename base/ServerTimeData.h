#pragma once

#include <cstdint>

#include "base/Module.h"

namespace korvalt {

// The server's clock in seconds. All times in messages and models are its times. It is set at each login, and
// then goes on with the device's wall clock, even while the device sleeps.
class ServerClock {
public:
    void reset(std::int64_t serverTime);
    std::int64_t serverNowTimeS() const;
    std::int64_t serverNowTimeMS() const { return serverNowTimeS() * 1000; }
    // 0 when that time has passed.
    int secondsUntil(std::int64_t time) const;
    // With the fraction of the second, for what moves evenly with this clock.
    double exactNow();
    // Today's date where the player is, as the number yyyymmdd.
    int dateNow() const;
    // Whether something that the server has told for that date still holds. The server's day may begin
    // earlier than the player's, so its date may be later than his.
    bool isToday(int date) const { return date >= dateNow(); }

    void restoreOriginal() { ahead_ = 0; }

private:
    std::int64_t ahead_ = 0;   // how far the server is ahead of the device
    std::int64_t second_ = 0;  // the last one that exactNow() told
    double began_ = 0;         // when that second began, by getTimer()
};

inline constinit Module<ServerClock> ServerTimeData;

}  // namespace korvalt
