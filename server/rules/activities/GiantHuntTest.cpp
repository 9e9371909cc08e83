/*
 * Plays evenings of the giant hunt against a test world, moving its clock and sending requests as
 * two lords, player and Bell. Time moves only through pass and what is built on it, so a test
 * first goes to the evening, then sends armies, then waits until they are home before it reads
 * scores. The giant is one record in the world's events, which both lords strike and which a test
 * may rewrite to fix his life. The tests cover the shared ranking with its rewards, the death of
 * the giant, and an evening on which neither lord attacks.
 */
#include "server/rules/activities/GiantHunt.h"

#include "base/Dates.h"
#include "server/testing/WarTest.h"

namespace korvalt::server {
namespace {

constexpr int evening = 20 * 60, end = 22 * 60;

class GiantHuntTest : public WarTest {
protected:
    GiantHuntTest() { world.open(player.now()); }

    // Goes forward to the start of the given minute of the day, past midnight if it is earlier
    // than now. From 19:59:30 to 20:00 that is 1 * 60 - 30 = 30 seconds; from 22:00 to 20:00 it is
    // (1200 - 1320 + 1440) % 1440 = 1320 minutes, so the next evening.
    void passUntil(int minute) {
        constexpr int day = 24 * 60;
        pass((minute - minuteOfDay(player.now()) + day) % day * 60 - player.now() % 60);
    }
    template <class Answer, class Request>
    Answer load(Player& lord, const Request& request) {
        // The cast isn't checked, so the caller must name the very type with which the rules
        // answer this request.
        return static_cast<const Answer&>(*world.answer(lord, request));
    }
    pb::SseWorldBossLocate place() { return load<pb::SseWorldBossLocate>(player, pb::SceWorldBossLocate()); }
    pb::SseWorldBossLoad look(Player& lord) {
        pb::SceWorldBossLoad request;
        request.set_x(place().x());
        request.set_y(place().y());
        return load<pb::SseWorldBossLoad>(lord, request);
    }
    Refusal strike(Player& lord, std::vector<int> numbers) {
        pb::SceMarchAttackWorldBoss request;
        request.set_x(place().x());
        request.set_y(place().y());
        return ask(lord, army(lord, numbers, request));
    }
    // Gives the giant so much life, and lets nobody attack him but the two lords.
    void leave(int hp) {
        // Clearing the attackers also drops those who struck before, so that ranks and sizes in a
        // test count only the armies it sends itself.
        world.attempt([&] {
            Boss& boss = *world.changeEvents().mutable_boss(0);
            boss.clear_blow();
            boss.clear_attacker();
            boss.set_hp(hp);
        });
    }
    void waitForArmies() {
        while (!player.march().march().empty() || !bell.march().march().empty()) pass(60);
    }
    static const pb::PB_Mail& lastLetter(const Player& lord) { return *lord.letter().rbegin(); }
};

TEST_F(GiantHuntTest, AllLordsOfTheRegionStrikeTheSameGiant) {
    passUntil(evening - 1);
    EXPECT_EQ(ask(pb::SceWorldBossLocate()), Refusal::ActivityOver);
    pass(60);
    leave(1'000'000);
    EXPECT_EQ(tileAt(player, place().x(), place().y()).type(), pb::SseBattleField::WORLDBOSS);
    EXPECT_EQ(strike(player, {50}), none);
    EXPECT_EQ(strike(bell, {50, 50}), none);
    waitForArmies();
    // Only the last piece of news is looked at, and the cast below relies on its being a ranking.
    const auto news = world.takeNews();
    ASSERT_FALSE(news.empty());
    const auto& told = static_cast<const pb::SseWorldBossRankList&>(*news.back().second);
    EXPECT_EQ(told.ranklist(0).name(), "Bell") << "players who have the ranking open see it change";

    const auto own = look(player), hers = look(bell);
    EXPECT_EQ(own.hp(), hers.hp());
    EXPECT_EQ(own.rank(), 2);
    EXPECT_EQ(hers.rank(), 1);
    EXPECT_GT(hers.score(), own.score());
    const auto& battle = lastLetter(player).battlereport().battle();
    EXPECT_TRUE(battle.info().attackerwin());
    EXPECT_EQ(battle.reward(0).num(), own.score());
    EXPECT_GE(idle(player), 95) << "most come home";
    const auto ranking = load<pb::SseWorldBossRankList>(player, pb::SceWorldBossRankLoad());
    // Two lords struck, but there are three rows, because the player's own row is added once more
    // at the end.
    ASSERT_EQ(ranking.ranklist_size(), 3);
    EXPECT_EQ(ranking.ranklist(0).name(), "Bell");
    EXPECT_EQ(ranking.ranklist(2).score(), own.score()) << "the player's own comes last";

    passUntil(end);
    EXPECT_EQ(ask(pb::SceWorldBossLocate()), Refusal::ActivityOver);
    EXPECT_EQ(lastLetter(bell).systemtext().item(0).index(), 40010);
    EXPECT_EQ(lastLetter(player).systemtext().item(0).index(), 40005);
    // The second evening passes without a strike, so an unchanged number of letters shows that
    // looking at the giant doesn't count as taking part.
    const int letters = player.letter_size();
    passUntil(evening);
    EXPECT_EQ(look(player).score(), 0) << "each evening begins anew";
    passUntil(end);
    EXPECT_EQ(player.letter_size(), letters) << "who didn't attack gets nothing";
}

TEST_F(GiantHuntTest, TheLastBlowEndsTheEvening) {
    passUntil(evening);
    leave(1);
    EXPECT_EQ(strike(player, {10}), none);
    EXPECT_EQ(strike(bell, {10}), none);
    // The place must be kept now: once the giant is dead, asking for it is refused.
    const int x = place().x(), y = place().y();
    waitForArmies();
    EXPECT_EQ(ask(pb::SceWorldBossLocate()), Refusal::ActivityOver);
    EXPECT_EQ(tileAt(player, x, y).type(), pb::SseBattleField::SPACE);
    const Boss& boss = world.events().boss(0);
    ASSERT_EQ(boss.attacker_size(), 1) << "who came too late, went home";
    EXPECT_EQ(boss.attacker(0).score(), 510);
    EXPECT_EQ(idle(player) + idle(bell), 200);
}

TEST_F(GiantHuntTest, NeighboursTakeHalfOfHisLife) {
    passUntil(evening);
    const int whole = look(player).hp();
    passUntil(end);
    // Read from the world's events, since players can't ask for the giant after the end. His
    // record outlasts the evening.
    const Boss& boss = world.events().boss(0);
    EXPECT_NEAR(boss.hp(), whole / 2, whole / 10);
    EXPECT_GT(boss.attacker_size(), 5);
    EXPECT_GT(boss.attacker(0).score(), boss.attacker(4).score());
}

}  // namespace
}  // namespace korvalt::server
