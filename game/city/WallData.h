#pragma once

#include <cstdint>

#include "base/Module.h"
#include "net/OneAtATime.h"

namespace korvalt {

// The state of the city's wall. No message of the server tells of damage, so the wall is always whole.
struct WallModel {
    double maxHp = 1;
    double base = 1;  // its strength at the time `update` (server seconds)
    std::int64_t update = 0;
    double speed = 0;  // strength that it regains each second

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
