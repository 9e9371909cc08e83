#pragma once

#include <cstdlib>
#include <ctime>
#include <string>

#include "host/Clock.h"

namespace korvalt {

// As long as it lives it is about noon where the player is, so that what closes in the evening is open.
class AtNoon {
public:
    AtNoon() {
        const auto hour = static_cast<int>(host::getTime() / 3600 % 24);
        const std::string zone = "NOON" + std::string(hour >= 12 ? "+" : "") + std::to_string(hour - 12);
        setenv("TZ", zone.c_str(), 1);
        tzset();
    }
    ~AtNoon() {
        if (before_.empty())
            unsetenv("TZ");
        else
            setenv("TZ", before_.c_str(), 1);
        tzset();
    }
    AtNoon(const AtNoon&) = delete;
    AtNoon& operator=(const AtNoon&) = delete;

private:
    const std::string before_ = std::getenv("TZ") ? std::getenv("TZ") : "";
};

}  // namespace korvalt
