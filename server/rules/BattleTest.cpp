#include "server/rules/Battle.h"

#include <numeric>

#include "server/Lists.h"
#include "server/Tables.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using Numbers = std::vector<int>;  // soldiers of each slot

class BattleTest : public RulesTest {
protected:
    // The first digit of a kind is its arm: 20001 are infantry.
    Army army(const Numbers& kinds, const Numbers& numbers) {
        Formation formation;
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            auto& slot = *formation.Add();
            slot.set_index(kinds[i % kinds.size()]);
            slot.set_num(numbers[i]);
        }
        return armyOf(player, player.general().general(0), formation);
    }
    static Numbers numbersOf(const google::protobuf::RepeatedPtrField<pb::PB_Soilder>& slots) {
        Numbers numbers;
        for (const auto& slot : slots) numbers.push_back(slot.num());
        return numbers;
    }
    static int sum(const Numbers& numbers) { return std::accumulate(numbers.begin(), numbers.end(), 0); }
};

TEST_F(BattleTest, TheOddsDecideTheStarsAndTheLosses) {
    const struct {
        int soldiers;
        bool wins;
        int stars, left, enemiesLeft;
    } cases[] = {
        {1000, true, 1, 600, 0},  {1200, true, 2, 1066, 0}, {1500, true, 3, 1465, 0},
        {3000, true, 3, 2987, 0}, {999, false, 0, 0, 603},  {500, false, 0, 0, 990},
    };
    for (const auto& [soldiers, wins, stars, left, enemiesLeft] : cases) {
        const auto battle = fight(player, army({10001}, {0, soldiers}), army({10001}, {1000}));
        EXPECT_EQ(battle.info().attackerwin(), wins) << soldiers;
        EXPECT_EQ(battle.info().star(), stars) << soldiers;
        EXPECT_EQ(sum(numbersOf(battle.attacker().soilderover())), left) << soldiers;
        EXPECT_EQ(sum(numbersOf(battle.defender().soilderover())), enemiesLeft) << soldiers;
        EXPECT_EQ(battle.attacker().soilderover(1).index(), 10001) << "also of a stack that is gone";
    }
}

TEST_F(BattleTest, SoldiersAreBetterAgainstTheNextArmAndWithALordWhoTrainsThem) {
    EXPECT_TRUE(fight(player, army({10001}, {95}), army({20001}, {100})).info().attackerwin());
    EXPECT_FALSE(fight(player, army({20001}, {100}), army({10001}, {95})).info().attackerwin());

    const Army untrained = army({10001}, {100});
    EXPECT_FALSE(fight(player, army({10001}, {99}), untrained).info().attackerwin());
    find(player.mutable_skill()->mutable_skill(), 5)->set_level(10);
    EXPECT_TRUE(fight(player, army({10001}, {99}), untrained).info().attackerwin());
}

TEST_F(BattleTest, TheAllianceHelpsItsSoldiersWithEachOfItsTechnologies) {
    using City = pb::SseUnionCity;
    const struct {
        City::TechnologyType technology;
        bool inAttack, inDefence;
    } cases[] = {
        {City::HitRate, true, true},      {City::DodgeRate, true, true},
        {City::CriticalRate, true, true}, {City::AntiCriticalRate, true, true},
        {City::AttackHarm, true, false},  {City::AttackHarmDecrease, true, false},
        {City::DefendHarm, false, true},  {City::DefendHarmDecrease, false, true},
    };
    const Army enemy = army({10001}, {101});
    EXPECT_TRUE(beats(enemy, army({10001}, {100})));
    EXPECT_FALSE(beats(army({10001}, {100}), enemy));
    auto& technology = *player.mutable_alliance_city()->add_tech();
    technology.set_level(5);
    for (const auto& [type, inAttack, inDefence] : cases) {
        technology.set_type(type);
        const Army helped = army({10001}, {100});
        EXPECT_EQ(fight(player, helped, enemy).info().attackerwin(), inAttack) << type;
        EXPECT_EQ(fight(player, enemy, helped).info().attackerwin(), !inDefence) << type;
    }
}

TEST_F(BattleTest, TheFirstDefeatInTheCampaignIsForeseen) {
    for (const Numbers& kinds : {Numbers{10001}, {20001}, {30001}, {40001}, {10001, 20001, 30001, 40001}})
        for (int stack = 8; stack < 1000; stack += stack / 4) {
            const Army own = army(kinds, Numbers(Army::slots, stack));
            double fallen = 0;
            for (const Row enemy : tables().getAll("FightPointNPC")) {
                const auto battle = fight(player, own, guardOf(enemy));
                if (!battle.info().attackerwin()) {
                    EXPECT_GT(fallen, 0.05) << stack << " of " << kinds[0] << " lose " << enemy.text("Id");
                    break;
                }
                fallen = 1 - sum(numbersOf(battle.attacker().soilderover())) / (6.0 * stack);
            }
        }
}

TEST_F(BattleTest, TheFirstArmyWinsTheFirstFightWithThreeStars) {
    const auto battle =
        fight(player, army({10001}, {30, 30}), guardOf(tables().get("FightPointNPC", 110000)));
    EXPECT_EQ(battle.info().star(), 3);
    EXPECT_GT(battle.defender().general().typeid_(), 0);
    const Row boss = tables().get("EndlessTower", 50);
    EXPECT_EQ(guardOf(boss).told.general().strengh(), boss.integer("BossStr"));
}

// Playing the rounds again leads to the same losses as the result.
TEST_F(BattleTest, TheRoundsTellJustWhatHappened) {
    const Army armies[] = {army({10001, 20001, 30001, 40001}, {1, 1, 1, 1, 1, 1}),
                           army({40002, 30001}, {0, 300, 7, 0, 12, 1}), army({40001}, {0, 0, 0, 0, 0, 1}),
                           army({30003, 20001, 10001}, {90, 90, 90, 90, 90, 90})};
    int criticalHits = 0, misses = 0;
    for (int i = 0; i < 400; ++i) {
        const auto battle = fight(player, armies[i % 4], armies[i / 4 % 4]);
        Numbers sides[] = {numbersOf(battle.attacker().soilder()), numbersOf(battle.defender().soilder())};
        int id = 0;
        for (const auto& round : battle.army_vs_army()) {
            ASSERT_EQ(round.roundid(), ++id);
            Numbers &actors = sides[1 - id % 2], &targets = sides[id % 2];
            ASSERT_GT(actors[round.srcpos()], 0);
            ASSERT_GT(round.hit_size(), 0);
            for (const auto& hit : round.hit()) {
                ASSERT_GT(targets[hit.tarpos()], 0);
                ASSERT_GE(targets[hit.tarpos()] -= hit.drop(), 0);
                ASSERT_EQ(hit.harm() == 0 && hit.drop() > 0, false);
                criticalHits += hit.critical();
                misses += hit.harm() == 0;
            }
        }
        EXPECT_EQ(sides[0], numbersOf(battle.attacker().soilderover()));
        EXPECT_EQ(sides[1], numbersOf(battle.defender().soilderover()));
        EXPECT_EQ(sum(sides[battle.info().attackerwin() ? 1 : 0]), 0);
        EXPECT_LT(id, 40);
    }
    EXPECT_GT(criticalHits, 100);
    EXPECT_GT(misses, 100);
}

TEST_F(BattleTest, AThirdOfTheFallenIsDead) {
    auto battle = fight(player, army({10001, 20001}, {50, 20, 40}), army({10001}, {1000}));
    takeInWounded(player, battle.attacker());
    EXPECT_EQ(count(player.soilder().hurt(), 10001), 60);
    EXPECT_EQ(count(player.soilder().hurt(), 20001), 14);
}

}  // namespace
}  // namespace korvalt::server
