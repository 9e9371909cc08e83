/*
 * Tests the date arithmetic at the ends of months and years, the daily marks of two players on one
 * device, and the server's clock. The clock of the fixture is moved by hand, so a day passes
 * without waiting.
 */
#include "base/Dates.h"

#include <gmock/gmock.h>

#include "base/Config.h"
#include "base/ServerTimeData.h"
#include "base/testing/BaseTest.h"

namespace korvalt {
namespace {

class DatesTest : public BaseTest {};

TEST_F(DatesTest, Dates) {
    EXPECT_EQ(daysBetween(20140101, 20141231), 364);
    EXPECT_EQ(daysBetween(20141230, 20160102), 368);
    // 2016 is a leap year, so 29 February lies between.
    EXPECT_EQ(daysBetween(20160301, 20160228), -2);
    EXPECT_EQ(dateNumber(parseTime("2014/10/01 10:30:00")), 20141001);
    EXPECT_EQ(endOfDate(20141231), parseTime("2015/01/01"));
    EXPECT_EQ(parseTime("2014/10/01 10:30:00") - parseTime("2014/10/01"), 10 * 3600 + 30 * 60);
    // Day 0 is the last day of the month before.
    EXPECT_EQ(parseTime("2014/03/00"), parseTime("2014/2/28"));
    EXPECT_EQ(parseTime(""), 0);
    // The year doesn't fit an int and stays 0, which is long before 1970.
    EXPECT_EQ(parseTime("99999999999999/x"), 0);
}

TEST_F(DatesTest, AnActivityFlashesOnceADayForEachPlayer) {
    int notices = 0;
    const Subscription subscription = Config->dispather.watch(activityFlash, [&] { ++notices; });
    ASSERT_TRUE(Config->setUid("7"));
    EXPECT_FALSE(wasSeenToday("SaveHero"));
    markSeenToday("SaveHero");
    EXPECT_TRUE(wasSeenToday("SaveHero"));
    EXPECT_EQ(notices, 1);
    ASSERT_TRUE(Config->setUid("8"));
    // The key begins with the player's prefix, so the mark of player 7 doesn't count here.
    EXPECT_FALSE(wasSeenToday("SaveHero"));
    markSeenToday("SaveHero");
    ASSERT_TRUE(Config->setUid("7"));
    EXPECT_TRUE(wasSeenToday("SaveHero")) << "whoever else has played on this device since";
    clock.setTime(host::getTime() + 86400);
    EXPECT_FALSE(wasSeenToday("SaveHero"));
}

TEST_F(DatesTest, TheServersClock) {
    const std::int64_t device = host::getTime();
    EXPECT_EQ(ServerTimeData->serverNowTimeS(), device);
    ServerTimeData->reset(1000);
    // From here the server's time is 1000 and runs on with the timer: 5000 milliseconds later it
    // is 1005.
    clock.advance(5000);
    EXPECT_EQ(ServerTimeData->serverNowTimeS(), 1005);
    EXPECT_EQ(ServerTimeData->serverNowTimeMS(), 1005000);
    // Drops the server's time, after which the device's clock counts again, 5 seconds on.
    modules.restoreOriginal();
    EXPECT_EQ(ServerTimeData->serverNowTimeS(), device + 5);  // not 1970
}

}  // namespace
}  // namespace korvalt
