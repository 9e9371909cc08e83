/*
 * Moves the server's clock over midnight and checks that the models for the lord, his daily gifts,
 * the alliance and the blood war drop what they count by the day. The server sends the counts once
 * and then stays silent, so the change has to start from DayWatch, which sends newDay. The stop
 * before midnight is needed, since DayWatch compares each date with the one it saw before.
 */
#include "state/Midnight.h"

#include <gmock/gmock.h>

#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "protocol/player.pb.h"
#include "protocol/tower.pb.h"
#include "protocol/union.pb.h"
#include "state/DailyData.h"
#include "state/UnionData.h"
#include "state/UserData.h"
#include "state/bloodWarData.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::Contains;
using testing::Not;

class MidnightTest : public StateTest {
protected:
    void reach(const char* time) {
        ServerTimeData->reset(parseTime(time));
        // At 60 steps a second these are one and a half seconds, enough for DayWatch, which looks
        // once a second.
        for (int i = 0; i < 90; ++i) stage.step();
    }
};

TEST_F(MidnightTest, WhatIsCountedByTheDayBeginsAnewThoughTheServerSaysNothing) {
    reach("2027/01/05 20:00:00");
    const int today = ServerTimeData->dateNow();
    pb::SseUserData lord;
    lord.set_level(5);
    lord.set_lastaward(today);
    server.send(lord);
    pb::SseEnergy energy;
    energy.set_fillnum(2);
    server.send(energy);
    pb::SseLottery gifts;
    gifts.set_lastdailyrewarddate(today);
    gifts.set_lastfreelotterydate(today);
    server.send(gifts);
    pb::SseTower tower;
    tower.set_date(today);
    tower.set_attacknum(1);
    server.send(tower);
    pb::SseUnion alliance;
    alliance.mutable_selfunion()->set_id("5");
    alliance.set_refreshdate(today);
    alliance.add_contributenum()->set_type(pb::SceUnionContribute::Food);
    alliance.mutable_contributenum(0)->set_contributenum(3);
    server.send(alliance);

    int told = 0;
    Subscription listening[] = {
        UserData->changed.subscribe([&] { ++told; }), UserData->energyChanged.subscribe([&] { ++told; }),
        UnionData->changed.subscribe([&] { ++told; }), bloodWarData->changed.subscribe([&] { ++told; })};
    reach("2027/01/05 23:59:50");
    EXPECT_EQ(told, 0);
    EXPECT_TRUE(UserData->hasTodaysAward());
    EXPECT_EQ(UserData->energyPurchases(), 2);
    EXPECT_EQ(UnionData->giftsToday(pb::SceUnionContribute::Food), 3);
    EXPECT_FALSE(DailyData->canGetLoginReward() || bloodWarData->isFree());
    EXPECT_THAT(server.heard, Not(Contains("SceLotterySync")));

    // DayWatch runs 2 seconds behind: 00:00:05 is 00:00:03 for it, already the 6th, so it sends
    // newDay. At 00:00:09 the date is the same and nothing follows.
    reach("2027/01/06 00:00:05");
    reach("2027/01/06 00:00:09");
    EXPECT_EQ(told, 4) << "once each";
    EXPECT_FALSE(UserData->hasTodaysAward());
    EXPECT_EQ(UserData->energyPurchases(), 0);
    EXPECT_EQ(UnionData->giftsToday(pb::SceUnionContribute::Food), 0);
    EXPECT_TRUE(DailyData->canGetLoginReward() && bloodWarData->isFree());
    EXPECT_THAT(server.heard, Contains("SceLotterySync"));
    EXPECT_THAT(server.heard, Contains("SceRequestSync"));
}

}  // namespace
}  // namespace korvalt
