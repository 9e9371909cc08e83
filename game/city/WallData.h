#pragma once

#include <cstdint>

#include "base/Module.h"
#include "net/OneAtATime.h"

namespace korvalt {

// What the city's wall still holds. It is whole until somebody says otherwise, which no message does.
struct WallModel {
    double maxHp = 1;
    double base = 1;  // what it held at this time (server seconds)
    std::int64_t update = 0;
    double speed = 0;  // what it regains a second

    double hp() const;
    // The seconds until it is whole again, and the gems that do it at once.
    int secondsToRepair() const;
    int repairPrice() const;
    bool repair();

    Signal<> changed;
    OneAtATime orders{changed};

    void restoreOriginal();
};

inline constinit Module<WallModel> WallData;

}  // namespace korvalt
