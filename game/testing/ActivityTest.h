#pragma once

#include "base/Dates.h"
#include "game/testing/LordTest.h"
#include "net/ServerData.h"
#include "protocol/activity.pb.h"

namespace korvalt {

// A lord on a day of the calendar of activities. Nothing waits for him until the test tells what the server
// would tell:
//     beOnDay(3);
//     tell(tasks);
class ActivityTest : public LordTest {
protected:
    explicit ActivityTest(engine::StageSettings settings = {}) : LordTest(settings) {
        beOnDay(0);
        tell(pb::SseNewUserGrow());
        tell(pb::SseNewUserMission());
    }

    // Sets how many days ago the region was opened.
    void beOnDay(int day) {
        ServerRegion region{1, 1, 1, "KV_CHINA_1"};
        region.openTime = dateAndTime(daysLater(ServerTimeData->serverNowTimeS(), -day));
        ServerData->setServerList({{1, "KV_CHINA", "", {region}}});
    }
};

}  // namespace korvalt
