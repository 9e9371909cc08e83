/*
 * Sends the player's requests to a test world, lets the clock run with pass and reads what has
 * become of his tower, soldiers and equipment. The first test follows one army from setting out
 * through its defeat to the cleaned tower, the second counts the runs of a day and what further
 * ones cost. The third leaves the requests aside and calls climbOn on copies of the player.
 */
#include "server/rules/Tower.h"

#include <gtest/gtest.h>

#include "protocol/tower.pb.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Neighbours.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SseTower;

class TowerTest : public RulesTest {
protected:
    TowerTest() {
        player.mutable_user()->set_level(10);
        add(player.mutable_soilder()->mutable_idle(), infantry, 2000);
        pass(0);
    }

    // Fills one slot with infantry per number. As the slots hold the same kind of soldier, a
    // fight's losses come back as a single sum, which the first test relies on.
    Refusal climb(std::vector<int> numbers) {
        pb::SceMarchAttackTower request;
        request.set_general(player.general().general(0).id());
        for (const int number : numbers) {
            auto& slot = *request.add_soilder();
            slot.set_index(infantry);
            slot.set_num(number);
        }
        return ask(request);
    }
    // The cast isn't checked, so Answer must be the type that the rules give back for this
    // Request, and the request must be one that gets an answer.
    template <class Answer, class Request>
    Answer load(const Request& request) {
        return static_cast<const Answer&>(*world.answer(player, request));
    }
    const SseTower& tower() const { return player.tower(); }
    int idle() const { return count(player.soilder().idle(), infantry); }
    int hurt() const { return count(player.soilder().hurt(), infantry); }

    static constexpr int infantry = 20002;
};

TEST_F(TowerTest, AnArmyClimbsWhileNobodyLooks) {
    player.mutable_user()->set_level(30);
    const int before = idle(), pieces = player.equipment().equipment_size();
    EXPECT_EQ(tower().status(), SseTower::Init);
    EXPECT_EQ(load<pb::SseTowerRank>(pb::SceTowerRankLoad()).selfrank(), 0);
    ASSERT_EQ(climb({120, 120, 120, 120, 120, 120}), none);
    EXPECT_EQ(tower().status(), SseTower::Climb);
    EXPECT_EQ(tower().currentlevel(), 1);
    // Six slots of 120 make 720.
    EXPECT_EQ(idle(), before - 720);
    const int march = player.march().march(0).id();
    pb::SceMarchCallback back;
    back.set_marchid(march);
    EXPECT_EQ(ask(back), Refusal::Impossible);

    const Row floor = tables().get("EndlessTower", 1), next = tables().get("EndlessTower", 2);
    // The first RunTime brings the army to floor 1. Stopping one second short of FightTime and
    // then passing that second pins down when the fight ends.
    pass(floor.integer("RunTime"));
    pass(floor.integer("FightTime") - 1);
    EXPECT_EQ(tower().status(), SseTower::Battle);
    pass(1);
    EXPECT_EQ(tower().status(), SseTower::Climb);
    EXPECT_EQ(tower().currentlevel(), 2);
    EXPECT_GT(tower().currentrewardgeneralexp(), 0);
    pass(next.integer("RunTime"));
    EXPECT_EQ(tower().status(), SseTower::Battle);
    pb::SceTowerBattleLoad watched;
    watched.set_level(2);
    EXPECT_EQ(load<pb::SseTowerBattle>(watched).level(), 2) << "it is known how this fight ends";
    // Floor 2 is still being fought over, so the history has floor 1 alone, although the report of
    // the fight can be read already.
    EXPECT_EQ(load<pb::SseTowerHistory>(pb::SceTowerHistoryLoad()).history_size(), 1);

    pass(24 * 3600);
    EXPECT_EQ(tower().status(), SseTower::Finish);
    EXPECT_EQ(player.march().march_size(), 0) << "all are home, whether or not anybody has seen the end";
    EXPECT_EQ(player.general().general(0).marchid(), 0);
    EXPECT_EQ(idle() + hurt(), before) << "nobody is dead";
    EXPECT_GT(hurt(), 0);

    // A copy, because load returns a temporary and a reference into it would dangle after this
    // line.
    const auto records = load<pb::SseTowerHistory>(pb::SceTowerHistoryLoad()).history();
    ASSERT_EQ(records.size(), tower().currentlevel());
    // With 11 records or more, floor 10 is at index 1 or later and so among the floors won, as the
    // check of its piece needs; index 0 is the defeat.
    ASSERT_GT(records.size(), 10) << "or this shows nothing";
    int prizes = 0, exp = 0, fallen = 0;
    for (int i = 0; i < records.size(); ++i) {
        EXPECT_EQ(records[i].level(), records.size() - i) << "the last one first";
        EXPECT_EQ(records[i].win(), i > 0);
        prizes += records[i].equipment_size();
        exp += records[i].exp();
        for (const auto& lost : records[i].soilderlost()) fallen += lost.num();
        watched.set_level(records[i].level());
        if (i < 3) {
            EXPECT_EQ(load<pb::SseTowerBattle>(watched).level(), records[i].level());
        }
    }
    watched.set_level(records[0].level());
    const auto lost = load<pb::SseTowerBattle>(watched).battle().attacker();
    int beaten = 0;
    for (int i = 0; i < Army::slots; ++i) beaten += lost.soilder(i).num() - lost.soilderover(i).num();
    EXPECT_EQ(beaten, records[0].soilderlost(0).num()) << "whoever watches the defeat reads the same";
    // The list begins with the last floor: of 13 records, index 3 is floor 13 - 3 = 10.
    EXPECT_EQ(records[records.size() - 10].equipment_size(), 1) << "each tenth floor has a piece for sure";
    EXPECT_EQ(tower().reward_size(), prizes);
    EXPECT_EQ(player.equipment().equipment_size(), pieces + prizes);
    EXPECT_EQ(tower().rewardgeneralexp(), exp);
    EXPECT_EQ(fallen, hurt());
    EXPECT_EQ(tower().toplevel(), records.size() - 1);
    for (const auto& buff : tower().buff())
        EXPECT_GT(buff.buffid(), 0) << "clients stop reading at the first 0";
    const auto ranking = load<pb::SseTowerRank>(pb::SceTowerRankLoad());
    EXPECT_GT(ranking.selfrank(), 1) << "neighbours climb too";
    EXPECT_GE(ranking.rankitem(0).level(), ranking.rankitem(1).level());
    for (int level = 60; level <= 70; ++level) {
        Land::Tile city;
        city.set_level(level);
        EXPECT_LT(floorsOfNeighbour(city), tables().getAll("EndlessTower").size()) << level;
    }

    EXPECT_EQ(ask(pb::SceTowerClean()), none);
    EXPECT_EQ(ask(pb::SceTowerClean()), none) << "the first answer may have been lost";
    EXPECT_EQ(tower().status(), SseTower::Init);
    EXPECT_EQ(load<pb::SseTowerHistory>(pb::SceTowerHistoryLoad()).history_size(), records.size());
}

TEST_F(TowerTest, OneRunADayIsFree) {
    const pb::SceTowerReset another;
    // Keeps the answer before the clock moves, then waits a minute for the lone soldier's run to
    // end, so that the next request doesn't meet an army still inside.
    const auto run = [&] {
        const Refusal refusal = climb({1});
        pass(60);
        return refusal;
    };
    player.mutable_user()->set_gem(1000);
    player.mutable_user()->set_level(7);
    EXPECT_EQ(climb({1}), Refusal::Level);
    player.mutable_user()->set_level(10);
    EXPECT_EQ(ask(another), Refusal::Impossible) << "the first is free";
    EXPECT_EQ(climb({1}), none);
    EXPECT_EQ(climb({1}), Refusal::Impossible) << "one at a time";
    pass(60);
    EXPECT_EQ(run(), Refusal::Impossible);
    EXPECT_EQ(ask(another), Refusal::Vip);
    player.mutable_vip()->set_level(15);
    // The price doubles with each reset, 280 of the 1000 gems in sum. The refusal after the loop
    // therefore comes from a limit on resets and not from a lack of gems.
    for (const int price : {40, 80, 160}) {
        const int gems = player.user().gem();
        EXPECT_EQ(ask(another), none);
        EXPECT_EQ(ask(another), Refusal::Impossible) << "nobody pays twice";
        EXPECT_EQ(player.user().gem(), gems - price);
        EXPECT_EQ(run(), none);
    }
    EXPECT_EQ(ask(another), Refusal::Impossible);
    EXPECT_EQ(run(), Refusal::Impossible);
    pass(24 * 3600);
    EXPECT_EQ(run(), none);
}

TEST_F(TowerTest, ABuffHelpsOnItsFloor) {
    // Finds how many soldiers win on floor 10 with this buff by sending ten more each round. The
    // step is added after the winning round too, so a win with 120 returns 130; that is the same
    // for both buffs and doesn't change which is smaller.
    const auto chances = [&](int buff) {
        Player lucky = player;
        lucky.mutable_tower()->set_status(SseTower::Climb);
        lucky.mutable_tower()->set_currentlevel(10);
        auto& found = *lucky.mutable_tower()->add_buff();
        found.set_level(10);
        found.set_buffid(buff);
        int most = 0;
        for (bool wins = false; !wins; most += 10) {
            March march;
            auto& soldiers = *march.add_soilder();
            soldiers.set_index(infantry);
            soldiers.set_num(most);
            climbOn(lucky, march);
            wins = lucky.tower_battle().rbegin()->battle().info().attackerwin();
            // climbOn has moved the status on to the fight. Unless it is set back, the next call
            // would end that fight and not begin one with more soldiers.
            lucky.mutable_tower()->set_status(SseTower::Climb);
        }
        return most;
    };
    EXPECT_LT(chances(6), chances(1)) << "fewer soldiers are enough";
}

}  // namespace
}  // namespace korvalt::server
