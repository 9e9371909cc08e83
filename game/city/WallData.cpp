/*
 * Works out the wall's strength, repair time and price on demand from a base value, its time and a
 * speed, so no timer has to update them.
 */
#include "game/city/WallData.h"

#include <algorithm>
#include <cmath>

#include "base/GameData.h"
#include "base/ServerTimeData.h"
#include "protocol/city.pb.h"

namespace korvalt {

double WallModel::hp() const {
    // A server time before `update` counts as no time passed, so the strength does not drop below
    // base.
    const auto passed = std::max<std::int64_t>(0, ServerTimeData->serverNowTimeS() - update);
    return std::min(maxHp, base + speed * static_cast<double>(passed));
}

int WallModel::secondsToRepair() const {
    // Rounded up: 95 missing at a speed of 10 take 10 seconds.
    return speed > 0 ? static_cast<int>(std::ceil((maxHp - hp()) / speed)) : 0;
}

int WallModel::repairPrice() const {
    return GameDataSpeed::gems(secondsToRepair(), GameDataSpeed::buildcost);
}

bool WallModel::repair() {
    return orders.send(pb::SceWallSpeed(), 0, [this] {
        // `update` can stay as it is, since hp() caps the sum at maxHp.
        base = maxHp;
        changed.emit();
    });
}

void WallModel::restoreOriginal() {
    maxHp = base = 1;
    update = 0;
    speed = 0;
}

}  // namespace korvalt
