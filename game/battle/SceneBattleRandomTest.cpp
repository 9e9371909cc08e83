/*
 * Checks how single soldiers find their way and walk on small grids, then runs the whole skirmish
 * window. The window is opened twice with the same record: once it is left with the skip button,
 * and once it must reach the result by itself.
 */
#include "game/battle/SceneBattleRandom.h"

#include "game/battle/BattleAccountWindow.h"
#include "game/battle/testing/TestBattle.h"
#include "game/testing/LordTest.h"

namespace korvalt {
namespace {

using Cell = SkirmishGrid::Cell;

TEST(SoilderTest, FindsTheWayRoundOthers) {
    SkirmishGrid grid(5, 3);
    Soilder own(grid, {0, 1}, 10001, true, 0), enemy(grid, {4, 1}, 20001, false, 0);
    // The road leaves out the walker's own cell and ends with the enemy's: columns 1, 2, 3 and 4.
    EXPECT_EQ(grid.road(own.cell(), enemy.cell()).size(), 4);
    Soilder low(grid, {2, 0}, 10001, true, 0), middle(grid, {2, 1}, 10001, true, 0);
    const auto road = grid.road(own.cell(), enemy.cell());
    // Two soldiers leave only row 2 open in column 2, yet the road is still four cells long, as
    // steps may be diagonal.
    ASSERT_EQ(road.size(), 4);
    EXPECT_EQ(road[1], (Cell{2, 2}));
    EXPECT_EQ(road.back(), enemy.cell());
    Soilder high(grid, {2, 2}, 10001, true, 0);
    EXPECT_TRUE(grid.road(own.cell(), enemy.cell()).empty());
}

TEST(SoilderTest, WalksUntilTheEnemyIsInReach) {
    SkirmishGrid grid(20, 3);
    Soilder archer(grid, {1, 1}, 10001, true, 0), infantry(grid, {18, 1}, 20001, false, 30);
    int steps = 0;
    for (; steps < 500 && !(archer.strikes() && infantry.strikes()); ++steps) archer.call(), infantry.call();
    // They start 17 columns apart, and both must be striking when only one column lies between
    // them.
    EXPECT_EQ(infantry.cell().column - archer.cell().column, 1) << "the infantry has come to the archer";
    EXPECT_TRUE(archer.strikes());
    EXPECT_LT(steps, 150);
    // At the edge there is no further to go.
    Soilder lost(grid, {19, 0}, 20001, true, 0);
    lost.call();
    EXPECT_EQ(lost.cell(), (Cell{19, 0}));
}

class SceneBattleRandomTest : public OnAllScreens<LordTest> {
protected:
    SceneBattleRandomTest() : OnAllScreens("skirmish") {}
};

INSTANTIATE_TEST_SUITE_P(Screens, SceneBattleRandomTest, allScreens(), screenName);

TEST_P(SceneBattleRandomTest, RunsUntilItIsSkippedOrOver) {
    TestBattle battle;
    for (int slot = 0; slot < 6; ++slot) {
        battle.attacker(slot, 10'000 * (slot % 4 + 1) + 1 + slot % 5, 100);
        // Slot 3 of the defender has no soldiers, and must put no figures on the field.
        battle.defender(slot, 10'000 * (slot % 3 + 1) + 2, slot == 3 ? 0 : 100);
    }
    open<SceneBattleRandom>(battle.record);
    pilot.wait(5);
    picture("middle", "pinzhia Hubert Lane Aldous level 12 VIP5 … pinzhia Bram Hammond Hroald level 12 VIP3");
    pilot.drag("ScrollView", {-300, 0});
    picture("left");
    pilot.tap("skipBtn");
    pilot.wait(0.5f);
    pilot.tap("qudingButton");
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->topDialog());

    open<SceneBattleRandom>(battle.record);
    EXPECT_TRUE(pilot.until([] { return DialogManager->find<BattleAccountWindow>(); }, 15));
}

}  // namespace
}  // namespace korvalt
