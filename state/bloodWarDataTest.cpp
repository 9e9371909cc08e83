/*
 * Checks what the tower's model makes of the server's messages: the last floor won, the signals
 * for each step, and the prizes. Each test sends messages and reads the model right afterwards.
 * The expected floors and qualities rest on the shipped tables, whose top floor is 100.
 */
#include "state/bloodWarData.h"

#include "base/DBCManager.h"
#include "base/ServerTimeData.h"
#include "protocol/session.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

class BloodWarDataTest : public StateTest {};

TEST_F(BloodWarDataTest, KnowsHowFarARunHasCome) {
    const struct {
        int at;
        bool wins;  // the last fight
        int won;
    } cases[] = {{1, false, 0}, {37, false, 36}, {100, true, 100}, {100, false, 99}};
    // The last row follows a won top floor, so it also shows that new records replace the old win.
    for (const auto& [at, wins, won] : cases) {
        pb::SseTower run;
        run.set_status(pb::SseTower::Finish);
        run.set_currentlevel(at);
        server.send(run);
        pb::SseTowerHistory fights;
        fights.add_history()->set_level(at);
        fights.mutable_history(0)->set_win(wins);
        server.send(fights);
        EXPECT_EQ(bloodWarData->endTier(), won) << at;
    }
}

TEST_F(BloodWarDataTest, TellsOfEachStepOnce) {
    int won = 0, finished = 0;
    const auto winning = bloodWarData->won.subscribe([&] { ++won; });
    const auto ending = bloodWarData->finished.subscribe([&] { ++finished; });
    pb::SseTower run;
    run.set_status(pb::SseTower::Climb);
    run.set_currentlevel(4);
    server.send(run);
    EXPECT_EQ(won, 0) << "that was before the login";
    // Climbing to floor 5 after floor 4 means that 4 was won.
    run.set_currentlevel(5);
    server.send(run);
    // The same status and floor again are no new step, so the count must stay at 1.
    server.send(run);
    EXPECT_EQ(won, 1);
    run.set_status(pb::SseTower::Finish);
    server.send(run);
    server.send(run);
    EXPECT_EQ(finished, 1);
    run.set_status(pb::SseTower::Climb);
    // This is a new step to a climb, but floor 1 has no fight behind it.
    run.set_currentlevel(1);
    server.send(run);
    EXPECT_EQ(won, 1) << "the next run begins on the way to the first floor";
}

TEST_F(BloodWarDataTest, FindsTheSurePrizeAndTheBestOnes) {
    EXPECT_EQ(sureQuality(DBCManager->get("EndlessTower", 9)), 0);
    EXPECT_EQ(sureQuality(DBCManager->get("EndlessTower", 20)), 1);
    EXPECT_EQ(sureQuality(DBCManager->get("EndlessTower", 100)), 4);
    pb::SseTower run;
    // Out of order and with 30001 twice, so that both the sorting and the keeping of equal prizes
    // show.
    for (const int kind : {20005, 30001, 10002, 30001}) run.add_reward()->set_index(kind);
    server.send(run);
    std::vector<int> kinds;
    for (const auto& prize : bloodWarData->rewards()) kinds.push_back(prize.index());
    EXPECT_EQ(kinds, (std::vector{30001, 30001, 20005, 10002}));
}

}  // namespace
}  // namespace korvalt
