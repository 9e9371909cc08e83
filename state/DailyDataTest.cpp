/*
 * Sends lottery states to the daily model and checks how it counts days, chests and gifts.
 */
#include "state/DailyData.h"

#include <gtest/gtest.h>

#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using DailyDataTest = StateTest;

TEST_F(DailyDataTest, DaysInARowGoInCirclesAndChestsAreCountedByTheDay) {
    EXPECT_EQ(DailyData->daysInARow(), 1);
    EXPECT_TRUE(DailyData->canGetLoginReward());
    const int today = ServerTimeData->dateNow();
    pb::SseLottery state;
    // The server's count on the left, the day within the circle of five on the right.
    for (const auto& [days, day] : {std::pair{0, 5}, {1, 1}, {5, 5}, {6, 1}, {10, 5}}) {
        state.set_unbreaklogin(days);
        server.send(state);
        EXPECT_EQ(DailyData->daysInARow(), day) << days;
    }
    const auto& [free, luxury, soldiers] = dailyChests;
    state.set_superlotterycount(5);
    // Yesterday's five openings no longer count, today's use up the chest. The first date need
    // only differ from today's, so it may be no real date at the start of a month.
    for (const int date : {today - 1, today}) {
        state.set_lastdailyrewarddate(date);
        state.set_lastfreelotterydate(date);
        state.set_superlotterydate(date);
        server.send(state);
        EXPECT_EQ(DailyData->canGetLoginReward(), date != today);
        EXPECT_EQ(DailyData->left(free), date == today ? 0 : 1);
        EXPECT_EQ(DailyData->left(soldiers), date == today ? 0 : 5);
        EXPECT_FALSE(DailyData->left(luxury));
    }
}

TEST_F(DailyDataTest, RemembersWhichGiftsWereTaken) {
    const auto dateOf = [](int daysAgo) {
        return dateNumber(daysLater(ServerTimeData->serverNowTimeS(), -daysAgo));
    };
    pb::SseLottery state;
    // Oldest first, as the server would tell them over time. The repeated 4 must not be noted
    // twice, and 2 is left out to show a gap.
    for (const int daysAgo : {9, 4, 4, 3, 1}) {
        state.set_lastdailyrewarddate(dateOf(daysAgo));
        server.send(state);
    }
    for (const int daysAgo : {1, 2, 3, 4})
        EXPECT_EQ(DailyData->tookLoginReward(daysAgo), daysAgo != 2) << daysAgo;
}

}  // namespace
}  // namespace korvalt
