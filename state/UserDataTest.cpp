/*
 * Checks the lord's model by sending it server messages and setting the clock. The cases cover
 * when a rise is told, how energy comes back with time, and that a new name waits for the server's
 * consent.
 */
#include "state/UserData.h"

#include <gmock/gmock.h>

#include "base/ServerTimeData.h"
#include "protocol/player.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

class UserDataTest : public StateTest {
protected:
    // The name is the same each time, so a call also undoes an earlier renaming.
    void tellLevel(int level) {
        pb::SseUserData message;
        message.set_name("Ann");
        message.set_level(level);
        server.send(message);
    }
};

TEST_F(UserDataTest, TellsOfRisingOnlyAfterTheLogin) {
    std::vector<int> told;
    const auto watching = UserData->risen.subscribe([&](int level) {
        EXPECT_EQ(UserData->level(), level);
        told.push_back(level);
    });
    // The first 7 is the login, 8 is a rise, and neither the second 8 nor the fall to 3 is told.
    // After the reset 9 is a login again, though it is more than 3.
    for (const int level : {7, 8, 8, 3}) tellLevel(level);
    modules.restoreOriginal();
    for (const int level : {9, 11}) tellLevel(level);
    EXPECT_THAT(told, ElementsAre(8, 11));
}

TEST_F(UserDataTest, EnergyComesBack) {
    struct {
        int told, seconds, shown;
    } const cases[] = {
        {5, 3599, 6}, {5, 3600, 7}, {19, 7200, 20}, {25, 7200, 25}, {5, -60, 5},
    };
    UserData->grow();
    EXPECT_EQ(UserData->energy(), 0) << "before the server has told";
    // A point takes 1800 seconds, so 3599 give one and 3600 two. From 19, four points stop at 20;
    // 25 stays, and a time ahead of the clock takes nothing away.
    for (const auto& row : cases) {
        ServerTimeData->reset(100'000);
        pb::SseEnergy message;
        message.set_energy(row.told);
        message.set_updatetime(100'000 - row.seconds);
        server.send(message);
        EXPECT_EQ(UserData->energy(), row.shown) << row.told << " after " << row.seconds;
    }
    pb::SseEnergy message;
    message.set_energy(5);
    message.set_updatetime(100'000);
    server.send(message);
    int told = 0;
    // Subscribed after the message, whose own signal would otherwise be counted.
    const auto watching = UserData->energyChanged.subscribe([&] { ++told; });
    // Just before, at and just after the first full interval: only the middle step changes the
    // energy, from 5 to 6.
    for (const int now : {101'799, 101'800, 101'801}) {
        ServerTimeData->reset(now);
        UserData->grow();
    }
    EXPECT_EQ(told, 1);
}

TEST_F(UserDataTest, TakesANewNameWhenTheServerAgrees) {
    for (const auto& [result, name] : {std::pair(204, "Ann"), std::pair(0, "Bo")}) {
        tellLevel(1);
        UserData->rename("Bo");
        pb::SseChangeName answer;
        answer.set_result(result);
        server.send(answer);
        EXPECT_EQ(UserData->name(), name);
        Transport->ended.emit();
    }
}

}  // namespace
}  // namespace korvalt
