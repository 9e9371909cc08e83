#pragma once

#include <cstdint>
#include <cstdlib>
#include <ctime>
#include <string>

#include "host/Clock.h"

namespace korvalt {

// Changes the player's time zone, so that it is a minute past that hour for him when this begins to live:
// some things are open only at noon, others only in the evening. When the test runs a server of its own,
// `now` is std::time(nullptr), the time of the machine.
class AtHour {
public:
    explicit AtHour(int hour, std::int64_t now = host::getTime()) {
        constexpr int hourLasts = 60, halfDay = 12 * hourLasts;  // minutes
        const auto west =
            static_cast<int>((now / 60 - hourLasts * hour - 1 + halfDay) % (2 * halfDay)) - halfDay;
        live((west < 0 ? "HERE-" : "HERE+") + std::to_string(std::abs(west) / hourLasts) + ":" +
             std::to_string(std::abs(west) % hourLasts));
    }
    // With a time zone instead, such as one where the clocks are changed: "CET-1CEST,M3.5.0,M10.5.0/3".
    explicit AtHour(const std::string& zone) { live(zone); }
    ~AtHour() {
        if (before_.empty())
            unsetenv("TZ");
        else
            setenv("TZ", before_.c_str(), 1);
        tzset();
    }
    AtHour(const AtHour&) = delete;
    AtHour& operator=(const AtHour&) = delete;

private:
    static void live(const std::string& zone) {
        setenv("TZ", zone.c_str(), 1);
        tzset();
    }

    const std::string before_ = std::getenv("TZ") ? std::getenv("TZ") : "";
};

}  // namespace korvalt
