#include "game/activity/GenerousWeek/ActivityChargeData.h"

#include "base/ServerTimeData.h"

namespace korvalt {

bool GenerousWeek::isOpen() const { return ServerTimeData->serverNowTimeS() < state().endtime(); }

void GenerousWeek::look() {
    hasNews_ = false;
    markSeen();
}

bool GenerousWeek::isReached(const Row& reward) const {
    const int gems = reward.integer("Type") == Daily ? state().todaypay() : state().totalpay();
    return gems >= reward.integer("GemNum");
}

}  // namespace korvalt
