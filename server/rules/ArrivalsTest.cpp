#include "server/rules/Arrivals.h"

#include <gmock/gmock.h>

#include "server/rules/Alliances.h"
#include "server/rules/Buffs.h"
#include "server/rules/Resources.h"
#include "server/testing/WarTest.h"

namespace korvalt::server {
namespace {

using pb::PB_BattleProfile;
using pb::SseMarch;

class ArrivalsTest : public WarTest {
protected:
    static const PB_BattleProfile& lastBattle(const Player& lord) {
        return lord.letter().rbegin()->battlereport().battle();
    }
    static std::int64_t wood(const Player& lord) {
        return find(lord.resource().res(), pb::SseResource::WOOD)->base();
    }
    // The nearest to the lower left corner.
    Land::Tile findTile(const std::function<bool(const Land::Tile&)>& wanted) {
        for (const Land::Tile& tile : look(player.region(), {0, 0, 60, 60}))
            if (wanted(tile)) return tile;
        ADD_FAILURE() << "there is no such tile";
        return {};
    }
    Land::Tile farm() {
        return findTile([](const auto& tile) { return tile.res() == 1005; });
    }
};

TEST_F(ArrivalsTest, WhoBeatsTheDefencePlundersTheCity) {
    ask(bell, army<pb::SceMarchDefend>(bell, {50}));
    EXPECT_EQ(attack(player, bell, {50, 50}), none);
    const std::int64_t before = wood(bell);
    pass(120);
    const auto& battle = lastBattle(player);
    EXPECT_EQ(battle.SerializeAsString(), lastBattle(bell).SerializeAsString()) << "both read the same";
    EXPECT_EQ(battle.info().type(), PB_BattleProfile::City_Vs_Player);
    EXPECT_TRUE(battle.info().attackerwin());
    EXPECT_EQ(battle.info().taruid(), "2");
    EXPECT_EQ(battle.defender().player().name(), "Bell");
    EXPECT_GT(battle.army_vs_army_size(), 0);
    EXPECT_EQ(battle.addedexp().attackeraddedexp(), 20);
    EXPECT_EQ(battle.attacker().general().addedlevel(), 1);
    EXPECT_EQ(hurt(bell), 34) << "a third is dead";
    EXPECT_EQ(bell.march().march_size(), 0);
    EXPECT_EQ(bell.general().general(0).marchid(), 0);

    ASSERT_EQ(battle.resource_size(), 5);
    std::int64_t loot = 0;
    for (const auto& resource : battle.resource()) loot += resource.num();
    EXPECT_NEAR(loot, 99 * 10, 5) << "as much as 99 archers carry";
    const std::int64_t taken = battle.resource(1).num();
    EXPECT_NEAR(taken, loot / 5, 5) << "of all alike";
    EXPECT_EQ(wood(bell), before - taken);
    const std::int64_t own = wood(player);
    pass(120);
    EXPECT_EQ(wood(player), own + taken);
    EXPECT_EQ(idle(player), 99);
}

TEST_F(ArrivalsTest, WhoIsBeatenComesHomeAlone) {
    ask(bell, army<pb::SceMarchDefend>(bell, {100}));
    attack(player, bell, {50});
    pass(120);
    EXPECT_FALSE(lastBattle(player).info().attackerwin());
    EXPECT_EQ(lastBattle(bell).addedexp().defenderaddedexp(), 20);
    EXPECT_EQ(out(player).soilder(0).index(), 0);
    EXPECT_GT(out(player).generallevel(), 0);
    EXPECT_EQ(out(bell).soilder(0).num(), 99);
    pass(120);
    EXPECT_EQ(player.march().march_size(), 0);
    EXPECT_EQ(idle(player), 50);
    EXPECT_EQ(hurt(player), 34);
}

TEST_F(ArrivalsTest, ACityWithoutADefenceIsPlunderedWithoutAFight) {
    for (auto& resource : *bell.mutable_resource()->mutable_res()) resource.set_base(30);
    attack(player, bell, {100});
    pass(120);
    const auto& battle = lastBattle(bell);
    EXPECT_TRUE(battle.info().attackerwin());
    EXPECT_EQ(battle.army_vs_army_size(), 0);
    EXPECT_EQ(battle.attacker().soilderover(0).num(), 100);
    ASSERT_GT(battle.resource_size(), 0);
    EXPECT_LE(battle.resource(0).num(), 40);
    EXPECT_EQ(idle(bell), 100);
}

TEST_F(ArrivalsTest, WhoFindsHisTargetGoneTurnsBack) {
    attack(player, bell, {100});
    bell.mutable_march()->set_x(11);
    pass(120);
    EXPECT_EQ(out(player).state(), SseMarch::AttackCityBack);
    const auto& letter = player.letter().rbegin()->systemtext();
    EXPECT_EQ(letter.text().dickey(), "KV_LETTER_GONE");
    EXPECT_EQ(letter.text().param(0).text(), "10");

    pass(120);
    EXPECT_EQ(attack(player, bell, {100}), none);
    giveBuff(bell, pb::SseBuff::AttackImunity, 0, 3600);
    pass(150);
    EXPECT_EQ(player.letter().rbegin()->systemtext().text().dickey(), "KV_LETTER_TRUCE");
}

TEST_F(ArrivalsTest, AnArmyGathersWhatItCanCarry) {
    auto& worn = *player.mutable_general()->mutable_general(0)->add_equipment();
    worn.set_cfgid(40009);  // each level lets the troops gather faster by 0.5%
    worn.set_level(200);
    const Land::Tile point = farm();
    EXPECT_EQ(attack(player, point, {0, 0, 0, 40}), none);
    pass(out(player).reach() - player.now());
    EXPECT_EQ(lastBattle(player).info().type(), PB_BattleProfile::Res_Vs_Npc);
    EXPECT_EQ(lastBattle(player).info().resid(), 1005);
    ASSERT_EQ(out(player).state(), SseMarch::AttackResourceDig);
    EXPECT_EQ(tileAt(player, point.x(), point.y()).uid(), player.uid());
    EXPECT_EQ(attack(player, point, {1}), Refusal::Impossible);

    const int load = 10 * out(player).soilder(3).num();
    EXPECT_EQ(out(player).reach(), player.now() + static_cast<int>(std::ceil(load / (2 * 0.86))));
    pass(out(player).reach() - player.now());
    EXPECT_EQ(out(player).resource_size(), 0);
    pass(2);
    ASSERT_EQ(out(player).resource_size(), 1) << "the client is told that the army is done";
    EXPECT_EQ(out(player).resource(0).num(), load);
    pass(100'000);
    EXPECT_EQ(out(player).state(), SseMarch::AttackResourceDig) << "until it is called back";

    EXPECT_EQ(callBack(player, out(player).id()), none);
    pass(10'000);
    EXPECT_EQ(player.march().march_size(), 0);
    const auto& report = player.letter().rbegin()->backcityreport();
    EXPECT_EQ(report.x(), point.x());
    EXPECT_EQ(report.resource(0).num(), load);
    EXPECT_GT(report.generaltypeid(), 0);
}

TEST_F(ArrivalsTest, AStrongerArmyTakesThePointOver) {
    const Land::Tile mine =
        findTile([](const auto& tile) { return tile.res() == 5005 && tile.respartialindex() == 4; });
    attack(player, mine, {60});
    pass(5000);
    ASSERT_EQ(out(player).state(), SseMarch::AttackResourceDig);
    EXPECT_EQ(out(player).x(), mine.x() - 1) << "a mine is known by its first tile";

    attack(bell, mine, {100});
    pass(0);
    ASSERT_EQ(player.march_income().marchincome_size(), 1) << "he sees her coming";
    pass(out(bell).reach() - bell.now());
    EXPECT_EQ(lastBattle(player).info().type(), PB_BattleProfile::Res_Vs_Player);
    EXPECT_EQ(out(player).state(), SseMarch::AttackResourceBack);
    EXPECT_EQ(out(player).resource_size(), 0);
    const std::int64_t taken = lastBattle(player).resource(0).num();
    EXPECT_GT(taken, 0);
    EXPECT_EQ(lastBattle(player).SerializeAsString(), lastBattle(bell).SerializeAsString());
    EXPECT_EQ(out(bell).state(), SseMarch::AttackResourceDig);
    EXPECT_EQ(callBack(bell, out(bell).id()), none);
    EXPECT_GE(out(bell).resource(0).num(), taken) << "it is hers now";
    pass(10'000);
    EXPECT_EQ(player.march().march_size(), 0);
}

TEST_F(ArrivalsTest, AlliesFightForAPointOnlyOnPurpose) {
    world.attempt([&] {
        Player& lord = *server::world().find(player.uid());
        found(lord, "Oak");
        letIn(changeAllianceOf(lord), bell.uid());
    });
    attack(player, farm(), {60});
    attack(bell, farm(), {100});
    pass(1000);
    const Player& first = out(player).state() == SseMarch::AttackResourceDig ? player : bell;
    Player& second = &first == &player ? bell : player;
    EXPECT_EQ(out(first).state(), SseMarch::AttackResourceDig);
    EXPECT_EQ(second.letter().rbegin()->systemtext().text().dickey(), "KV_LETTER_ALLY");
    pass(10'000);
    attack(second, farm(), {20});
    pass(1000);
    EXPECT_EQ(lastBattle(second).info().type(), PB_BattleProfile::Res_Vs_Player);
}

TEST_F(ArrivalsTest, WhoArrivesFirstFightsFirst) {
    Player& third = world.admit("3", 1, "Cole");
    third.mutable_user()->set_level(10);
    third.mutable_march()->set_x(10);
    third.mutable_march()->set_y(home + 5);
    add(third.mutable_soilder()->mutable_idle(), archers, 40);
    ask(bell, army<pb::SceMarchDefend>(bell, {20}));
    attack(player, bell, {100});  // farther away
    attack(third, bell, {40});
    pass(1000);
    EXPECT_GT(lastBattle(third).army_vs_army_size(), 0);
    EXPECT_EQ(lastBattle(player).army_vs_army_size(), 0) << "nobody was left to fight";
}

TEST_F(ArrivalsTest, NeighboursDoNoHarmToTheirAllies) {
    const Land::Tile city = findTile([](const auto& tile) {
        return tile.type() == pb::SseBattleField::CITY && tile.level() == 5 && !tile.protect();
    });
    Player& neighbour = *world.find(city.uid());
    attack(player, neighbour, {100});
    pass(out(player).reach() - player.now());
    world.attempt([&] {
        Player& lord = *server::world().find(player.uid());
        found(lord, "Oak");
        letIn(changeAllianceOf(lord), neighbour.uid());
    });
    pass(600);
    EXPECT_EQ(player.march_income().marchincome_size(), 0);
    ASSERT_EQ(neighbour.march().march_size(), 1);
    EXPECT_EQ(neighbour.march().march(0).id(), homeDefence);
}

TEST_F(ArrivalsTest, NeighboursOfEachLevelHaveSomethingToPlunder) {
    for (int level = 5; level <= 70; ++level) {
        const auto city = [&] {
            for (int tile = 0;; ++tile)
                if (const auto city = world.land(1).at(tile % Land::size, tile / Land::size);
                    !city.uid().empty() && city.level() == level)
                    return city;
        }();
        EXPECT_GT(unprotected(*world.find(city.uid()), pb::SseResource::WOOD), 10'000) << level;
    }
}

TEST_F(ArrivalsTest, ANeighbourHealsAndMarchesBackOnce) {
    const Land::Tile city = findTile([](const auto& tile) {
        return tile.type() == pb::SseBattleField::CITY && tile.level() == 5 && !tile.protect();
    });
    Player& neighbour = *world.find(city.uid());
    const auto fighters = [&] {
        int sum = 0;
        for (const auto& march : neighbour.march().march())
            for (const auto& slot : march.soilder()) sum += slot.num();
        return sum;
    };
    EXPECT_EQ(fighters(), 18);
    attack(player, neighbour, {100});
    pass(out(player).reach() - player.now());
    EXPECT_TRUE(lastBattle(player).info().attackerwin());
    EXPECT_EQ(neighbour.march().march_size(), 0);
    EXPECT_EQ(neighbour.letter_size(), 0);
    pass(599);
    EXPECT_EQ(player.march_income().marchincome_size(), 0);
    pass(1);
    ASSERT_EQ(player.march_income().marchincome_size(), 1);
    EXPECT_EQ(player.march_income().marchincome(0).name(), city.name());
    EXPECT_GE(fighters(), 12);
    pass(100'000);
    EXPECT_EQ(lastBattle(player).defender().player().uid(), player.uid());
    ASSERT_EQ(neighbour.march().march_size(), 1) << "he is at home again";
    EXPECT_EQ(neighbour.march().march(0).id(), homeDefence);
}

}  // namespace
}  // namespace korvalt::server
