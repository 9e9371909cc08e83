/*
 * Feeds server messages to the battle model and checks its lists, the signals it sends and the
 * requests it makes in return. The clock stands at 10000 when a test begins, so a reach just below
 * or at that number decides whether an army has finished gathering.
 */
#include "state/BattleData.h"

#include "base/Config.h"
#include "net/Events.h"
#include "protocol/session.pb.h"
#include "protocol/world.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

class BattleDataTest : public StateTest {
protected:
    BattleDataTest() { ServerTimeData->reset(10000); }

    static void march(pb::SseMarch::March& march, int id, pb::SseMarch::State state, int reach = 0) {
        march.set_id(id);
        march.set_state(state);
        march.set_reach(reach);
    }
};

TEST_F(BattleDataTest, TellsOnceOfEachArmyThatHasGatheredAll) {
    pb::SseMarch all;
    march(*all.add_march(), 1, pb::SseMarch::Defend);
    march(*all.add_march(), 3, pb::SseMarch::AttackResourceDig, 10000);  // this very second
    march(*all.add_march(), 4, pb::SseMarch::SceneLevel);
    all.set_x(12);
    int told = 0;
    const auto watching = BattleData->gatheringFinished.subscribe([&] { ++told; });
    server.send(all);
    EXPECT_EQ(told, 0);
    EXPECT_EQ(BattleData->out(), 1);
    EXPECT_EQ(Config->mx, 12);

    pb::SseMarchUpdate update;
    march(*update.add_update(), 2, pb::SseMarch::AttackResourceDig, 9999);
    // Added to the full list as well, so that sending `all` below repeats this march instead of
    // ending it.
    march(*all.add_march(), 2, pb::SseMarch::AttackResourceDig, 9999);
    server.send(update);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(BattleData->gathered(), 1);
    // The same marches come again: a window asks for the list, or something else about an army changes.
    server.send(all);
    server.send(update);
    EXPECT_EQ(told, 1);

    // The update still names march 2, but deletions come last: the set goes from {2} to {5}, so
    // one more army is told of and gathered() stays 1.
    march(*update.add_update(), 5, pb::SseMarch::AttackResourceDig, 9000);
    update.add_delete_(2);
    server.send(update);
    EXPECT_EQ(told, 2);
    EXPECT_EQ(BattleData->gathered(), 1);
    // The full list drops march 5 and brings back march 2, which had been forgotten: {5} becomes
    // {2}. March 3 with reach 10000 still isn't finished.
    server.send(all);
    EXPECT_EQ(told, 3) << "another march with the same id";
}

TEST_F(BattleDataTest, FollowsWhatTheServerAnswers) {
    int told = 0;
    const auto watching = BattleData->changed.subscribe([&] { ++told; });
    pb::SseMarchRelocate moved;
    moved.set_x(7);
    moved.set_y(8);
    server.send(moved);
    EXPECT_EQ(std::pair(Config->mx, Config->my), std::pair(7, 8));
    EXPECT_EQ(told, 1);
    moved.set_result(200);
    // The refused answer carries 9, which must not reach Config.
    moved.set_x(9);
    server.send(moved);
    EXPECT_EQ(Config->mx, 7);

    // Sends an answer with this result and counts the requests for a new list that follow;
    // clearing first keeps earlier ones out.
    const auto asked = [&](auto answer, int result) {
        server.heard.clear();
        answer.set_result(result);
        server.send(answer);
        return std::ranges::count(server.heard, "SceRequestSync");
    };
    EXPECT_EQ(asked(pb::SseMarchCallback(), 0), 0);
    EXPECT_EQ(asked(pb::SseMarchCallback(), 200), 1);
    EXPECT_EQ(asked(pb::SseMarchSpeed(), 0), 0);
    EXPECT_EQ(asked(pb::SseMarchSpeed(), 200), 1);
}

TEST_F(BattleDataTest, MarchesOfOneSecondAreTwo) {
    pb::SseMarchIncome income;
    // The keys are 7/10000/1 and 7/10000/2: sender and second are the same, and the march id alone
    // tells them apart.
    for (const char* id : {"1", "2"}) {
        auto& march = *income.add_marchincome();
        march.set_uid("7");
        march.set_start(10000);
        march.set_reach(10000);
        march.set_marchid(id);
    }
    income.mutable_marchincome(1)->set_state(pb::SseMarch::HelpDefendForward);
    server.send(income);
    ASSERT_EQ(BattleData->incoming().size(), 2);
    EXPECT_NE(keyOf(BattleData->incoming()[0]), keyOf(BattleData->incoming()[1]));
    EXPECT_EQ(BattleData->enemies(), 1);
    server.send(pb::SseMarchIncome());
    EXPECT_TRUE(BattleData->incoming().empty());
}

TEST_F(BattleDataTest, AfterABreakOnlyThoseComeOfWhomTheServerTells) {
    pb::SseMarchIncome income;
    income.add_marchincome()->set_uid("7");
    int announced = 0;
    const auto watching = BattleData->enemyComes.subscribe([&] { ++announced; });
    server.send(income);
    // In the first round the list comes again before SseInit and stays; its key is known, so
    // nothing is announced anew. In the second it doesn't come, and the army remains until SseInit
    // empties the list.
    for (const bool isStillComing : {true, false}) {
        Config->dispather.send(stateComing);
        if (isStillComing) server.send(income);
        EXPECT_EQ(BattleData->enemies(), 1) << "open windows stay as they are";
        server.send(pb::SseInit());
        EXPECT_EQ(BattleData->enemies(), isStillComing);
    }
    EXPECT_EQ(announced, 1);
}

}  // namespace
}  // namespace korvalt
