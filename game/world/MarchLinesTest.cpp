/*
 * Checks the army lines on a whole world map: each test tells messages as the server would, then
 * looks at the resulting nodes. Most use march(), whose army travels between the player's city and
 * a tile eight to its right, and find the arrows among the siblings of the icon.
 */
#include "game/world/MarchLines.h"

#include "game/march/WarInfoWindow.h"
#include "game/world/testing/WorldTest.h"

namespace korvalt {
namespace {

class MarchLinesTest : public WorldTest {
protected:
    MarchLinesTest() { tellLand({}); }

    // An army that goes eight tiles to the right in 80 seconds.
    void march(const std::string& more) {
        tell<pb::SseMarch>(
            "x: 40 y: 12 march { id: 2 x: 48 y: 12 generalTypeId: 20001 generalNameId: 20001 start: " +
            std::to_string(start) + " reach: " + std::to_string(start + 80) + " " + more + " }");
        pilot.wait(0);
    }
    // The army's distance from the middle of the player's city.
    engine::Vec2 place() { return pilot.get("march").position() - middleOf(home); }

    const std::int64_t start = ServerTimeData->serverNowTimeS();
};

TEST_F(MarchLinesTest, GoEachItsWay) {
    struct Case {
        const char* march;
        float begins;  // in tiles from the player's city
    };
    // Beginning at 8 means that the army starts at the far end and comes home. Uid 7 is the
    // player's own, which reverses the direction of help.
    for (const auto& [army, begins] :
         {Case{"state: AttackCityForward", 0}, Case{"state: AttackResourceBack", 8},
          Case{"state: HelpDefendForward uid: '8'", 0}, Case{"state: HelpDefendBack uid: '8'", 8},
          Case{"state: HelpDefendForward uid: '7'", 8}, Case{"state: HelpDefendBack uid: '7'", 0}}) {
        // An icon exists only in sight, so the map must show the place where the army starts.
        world().centreOn({home.x + static_cast<int>(begins), home.y});
        march(army);
        ASSERT_TRUE(pilot.sees("march")) << army;
        EXPECT_NEAR(place().x / tileWidth, begins, 0.1) << army;
    }
    // These armies stay where they are. They reuse id 2, so the line of the army before them must
    // vanish too.
    for (const char* army : {"state: AttackResourceDig", "state: Defend", "state: HelpDefend"}) {
        march(army);
        EXPECT_FALSE(pilot.sees("march")) << army;
    }
}

TEST_F(MarchLinesTest, LeaveCitiesAndTheirNamesFree) {
    march("state: AttackCityForward");
    const auto& shown = pilot.get("march").parent()->children();
    // The arrows are added below the icons, which makes them the first child.
    const auto* ribbon = dynamic_cast<engine::Mosaic*>(shown.front().get());
    ASSERT_TRUE(ribbon);
    EXPECT_GE(ribbon->pieces().front().rect.x, tileWidth / 2);
    world().centreOn({home.x + 8, home.y});
    pilot.wait(0.1f);
    // Counted from the middle of the city, the far tile begins at 7.5 tiles, and its plate sticks
    // out 8 units further.
    EXPECT_NEAR(ribbon->pieces().back().rect.right(), 7.5f * tileWidth - 8, 1) << "the plate is wider";
}

TEST_F(MarchLinesTest, MoveEvenlyAndEnd) {
    march("state: AttackCityForward");
    pilot.wait(2);
    // 12.8 units a second.
    for (int i = 0; i < 20; ++i) {
        // A quarter of a second at 12.8 units makes 3.2. The tolerance allows for rounding to
        // whole pixels.
        const float before = place().x;
        pilot.wait(0.25f);
        EXPECT_NEAR(place().x - before, 3.2f, 1.1f) << i;
    }
    pilot.tap("march/icon");
    pilot.wait(1);
    EXPECT_TRUE(DialogManager->find<WarInfoWindow>());
    DialogManager->closeAll(true);
    pilot.wait(1);
    engine::stage().draw();  // the map was covered, and moves on only when it is drawn again
    // The clock jumps by the whole 80 seconds of the journey, so the army is past its end wherever
    // it was.
    pilot.clock().advance(80'000);
    pilot.wait(0.1f);
    EXPECT_FALSE(pilot.sees("march")) << "the army has arrived; the server tells what it does next";
    tell<pb::SseMarchUpdate>("x: 40 y: 12 delete: 2");
    EXPECT_FALSE(pilot.sees("march"));
}

// There may be thousands of armies, so those out of sight must cost nothing.
TEST_F(MarchLinesTest, WhatIsOutOfSightIsNotThere) {
    march("state: AttackCityForward");
    const auto& shown = pilot.get("march").parent()->children();
    // At the city there are arrows and an icon, at the far end only arrows, and forty tiles away
    // nothing. Coming back must create both again.
    const struct {
        Tile place;
        size_t nodes;
    } cases[] = {{home, 2}, {{home.x + 8, home.y}, 1}, {{home.x, home.y + 40}, 0}, {home, 2}};
    for (const auto& [place, nodes] : cases) {
        world().centreOn(place);
        pilot.wait(0.1f);
        EXPECT_EQ(shown.size(), nodes) << place.x << " " << place.y;
    }
    // This icon was made anew, and must still open the window.
    pilot.tap("march/icon");
    pilot.wait(1);
    EXPECT_TRUE(DialogManager->find<WarInfoWindow>());
}

// Several armies of one lord may have started in the same second.
TEST_F(MarchLinesTest, ShowEveryArmyThatComes) {
    // The two armies differ only in marchId, so their keys must include more than lord and time.
    const std::string army = "tx: 40 ty: 12 x: 38 y: 12 uid: '8' start: " + std::to_string(start) +
                             " reach: " + std::to_string(start + 20);
    tell<pb::SseMarchIncome>("marchIncome { marchId: '1' " + army + "} marchIncome { marchId: '2' " + army +
                             "}");
    const auto shown = [this] {
        // The arrows are children as well, so only nodes with the icon's name are counted.
        return std::ranges::count(pilot.get("march").parent()->children(), "march",
                                  [](const auto& node) { return node->name(); });
    };
    EXPECT_EQ(shown(), 2);
    // A new list replaces the old one, so army 1 disappears.
    tell<pb::SseMarchIncome>("marchIncome { marchId: '2' " + army + "}");
    EXPECT_EQ(shown(), 1);
}

}  // namespace
}  // namespace korvalt
