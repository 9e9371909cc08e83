/*
 * Plays a lord at his world map: simulated fingers move and tap it, and hand-written server
 * messages answer it. Most tests follow one path: centreOn(), visit() or a drag makes the map ask
 * about an area, questions() counts what was asked, tellLand() answers, and then the labels,
 * popups or WorldData are checked. The order matters, because an answer belongs to a question
 * asked before it, and the fixture has already asked one about home when a test begins. Waits
 * stand for the time in which the map asks again or lets a tap count.
 */
#include "game/world/CityWorld.h"

#include "engine/Label.h"
#include "engine/Touches.h"
#include "game/world/PointSearch.h"
#include "game/world/TilePopup.h"
#include "game/world/testing/WorldTest.h"
#include "ui/Layers.h"

namespace korvalt {
namespace {

// One column right of home and one row above it, so his name is in sight whenever the map rests at
// home. His name label therefore tells whether an answer has been taken over.
constexpr const char* neighbour = "x: 41 y: 13 type: CITY uid: '8' name: 'Thornwick' level: 15";

// Runs once for each entry of allScreens(). Expectations must hold for every height, so the number
// of rows is measured and exact areas are compared at a height of 960 alone.
class CityWorldScreensTest : public OnAllScreens<WorldTest> {
protected:
    CityWorldScreensTest() : OnAllScreens("world") {}
};
INSTANTIATE_TEST_SUITE_P(Screens, CityWorldScreensTest, allScreens(), screenName);

TEST_P(CityWorldScreensTest, ShowsTheLandAndTheArmies) {
    const std::int64_t now = ServerTimeData->serverNowTimeS();
    // Closes the brace that each march opens. With 40 s left at the start and half a second of
    // waiting before the picture, the countdown reads 00:39.
    const std::string army = " generalTypeId: 20001 generalNameId: 20001 start: " + std::to_string(now - 20) +
                             " reach: " + std::to_string(now + 40) + " }";
    tell<pb::SseMarch>("x: 40 y: 12 march { id: 2 state: AttackCityForward x: 42 y: 11" + army +
                       "march { id: 3 state: AttackResourceBack x: 38 y: 13" + army);
    tell<pb::SseMarchIncome>("marchIncome { tx: 40 ty: 12 x: 48 y: 20 uid: '9' marchId: '1'" + army);
    // The last two digits of a resource number are the level on its flag: 3040 shows 40 and 1010
    // shows 10. The numbers in the expected text are these levels and those of the cities.
    std::vector<std::string> land{"x: 40 y: 12 type: CITY uid: '7' name: 'Ravenmoor' level: 24",
                                  "x: 42 y: 11 type: CITY uid: '8' name: 'Thornwick' level: 15",
                                  "x: 40 y: 14 type: CITY uid: '9' name: 'Elmstead' level: 6 protect: true",
                                  "x: 42 y: 13 type: RESOURCE res: 3040 uid: '7'",
                                  "x: 41 y: 9 type: RESOURCE res: 1010",
                                  "x: 38 y: 13 type: RESOURCE res: 2030",
                                  "x: 39 y: 10 type: RESOURCE res: 4035",
                                  "x: 38 y: 9 type: WORLDBOSS name: 'Giant'"};
    // A large thing comes as a list of tile lines, all of which go into the answer. Its level
    // still appears once: the two 35 in the expected text belong to 4035 and to the large 5035.
    for (const auto& more :
         {large({38, 15}, "type: LANDSCAPE res: 1"), large({41, 15}, "type: RESOURCE res: 5035"),
          large({38, 11}, "type: LANDSCAPE res: 2")})
        land.insert(land.end(), more.begin(), more.end());
    tellLand(land);
    pilot.wait(0.5f);
    picture("land",
            "Elmstead Ravenmoor Thornwick 35 6 30 40 24 15 35 10 xinjun_sanjiao yingxiong_1 portrait_rim "
            "00:39 xinjun_sanjiao yingxiong_1 portrait_rim 00:39 X 40 Y 12 … Levels (on)");
    // The edge of the world, with nothing empty behind it.
    for (const Tile corner : {Tile{0, 0}, Tile{299, 299}}) {
        // 0 and 299 are the first and last tile both ways. Even with an empty answer the ground
        // has to fill the screen there, and the number in the name keeps the two pictures apart.
        world().centreOn(corner);
        tellLand({});
        pilot.wait(0.5f);
        const std::string edge = std::to_string(corner.x);
        picture("edge_" + edge, "X " + edge + " Y " + edge);
    }
}

TEST_P(CityWorldScreensTest, AsksForAllThatIsInSight) {
    const auto asksFor = [this](Tile tile) {
        world().centreOn(tile);
        return WorldData->area();
    };
    // Both calls name the same place, so the second asks nothing new and their order doesn't
    // matter. The difference is the number of rows asked for, which has to cover the height of the
    // map.
    const int rows = asksFor({150, 150}).top - asksFor({150, 150}).bottom;
    EXPECT_GE(static_cast<float>(rows) * tileHeight, world().size().height);
    const TileArea area = WorldData->area();
    EXPECT_EQ(area.left, 148);
    EXPECT_TRUE(area.contains({150, 150}));
    EXPECT_EQ(asksFor({0, 0}), (TileArea{0, 0, 5, rows}));
    // At the far corner the area runs past tile 299: its ends are 301 and 303, and an end isn't
    // part of the area.
    EXPECT_EQ(asksFor({299, 299}), (TileArea{296, 303 - rows, 301, 303}));
    if (GetParam().height == 960) {
        EXPECT_EQ(area, (TileArea{148, 147, 153, 157}));
        // In the message, top carries the smaller row and bottom the larger one, the reverse of
        // TileArea. The index is 4 because the map asked at the start, at 150, at 0 and at 299,
        // but not for the repeated 150.
        EXPECT_EQ(server.said, "left: 296 top: 293 right: 301 bottom: 303 queryIndex: 4");
    }
}

class CityWorldTest : public WorldTest {
protected:
    engine::Touches& touches() { return engine::stage().touches(); }
};

TEST_F(CityWorldTest, EachAnswerFillsItsOwnLandWhereverTheMapIsNow) {
    EXPECT_EQ(questions(), 1);
    touches().down(1, {320, 500});
    touches().move(1, {320, 440});
    touches().move(1, {320, 300});
    tellLand({neighbour});
    EXPECT_TRUE(pilot.sees("CityWorld/name")) << "in the middle of a drag";
    // The drag ends on the bar at the top, where a tap would do nothing. The map must ask all the same.
    touches().move(1, {320, 940});
    // The bar covers the top 100 of 960, so 940 lies on it. Letting go there must still end the
    // drag and ask for the land now in sight.
    touches().up(1, {320, 940});
    EXPECT_EQ(questions(), 2);
    tellLand({});
    EXPECT_FALSE(pilot.sees("CityWorld/name"));

    // Nothing is asked twice, unless the answer is lost.
    world().centreOn();
    // The drag has led away from home, so this asks. The same call right after it doesn't, as that
    // question is still open: after 4 s nothing is repeated, after 6 s it is.
    EXPECT_EQ(questions(), 3);
    world().centreOn();
    pilot.wait(4);
    EXPECT_EQ(questions(), 3);
    EXPECT_TRUE(WorldData->waits());
    pilot.wait(2);
    EXPECT_EQ(questions(), 4);
    // The 1 answers the question before the newest one. Both were about the same land, so the late
    // answer is shown and the newest may still replace it.
    tellLand({neighbour}, 1);
    EXPECT_TRUE(pilot.sees("CityWorld/name")) << "the first answer wasn't lost, only slow";
    pilot.wait(5);
    EXPECT_EQ(questions(), 4);
    tellLand({});
    EXPECT_FALSE(pilot.sees("CityWorld/name")) << "the later answer counts";

    // Answers overtake each other.
    for (const Tile place : {Tile{100, 100}, home}) world().centreOn(place);
    tellLand({neighbour});
    world().centreOn({42, 14});
    // Three questions were asked here, about 100, 100, then home, then 42, 14. The 2 reaches back
    // to the first, so its empty land must neither wipe out the neighbour near home nor end the
    // wait for the newest.
    tellLand({}, 2);
    EXPECT_TRUE(pilot.sees("CityWorld/name")) << "it was about another place";
    EXPECT_TRUE(WorldData->waits());
}

TEST_F(CityWorldTest, FurtherTapsWhereACloseButtonWasOpenNothing) {
    tellLand({});
    const engine::Vec2 place{320, 500};
    Widget& button = engine::stage().root().make<Widget>();
    button.setSize({100, 100});
    button.setPosition(place);
    button.setLeadsOut(true);
    button.onClick([&] { button.setVisible(false); });
    pilot.wait(0.5f);
    // The first tap hides the button and the next seven fall on the bare map. The last of them
    // comes about 1.75 s after the first, so a short pause counted from the closing alone wouldn't
    // hold them all back.
    for (int i = 0; i < 8; ++i) {
        pilot.tap(place);
        pilot.wait(0.25f);
    }
    EXPECT_FALSE(DialogManager->find<EmptyTilePopup>());
    // With the wait at the end of the loop, about 0.85 s have passed since the last tap. That is
    // long enough for a tap to count again.
    pilot.wait(0.6f);
    pilot.tap(place);
    EXPECT_TRUE(DialogManager->find<EmptyTilePopup>());
}

TEST_F(CityWorldTest, SaysThatItWaitsOnlyWhereNothingIsKnown) {
    const auto spins = [] { return !(*Layers)[Layer::Waiting].children().empty(); };
    EXPECT_TRUE(spins());
    tellLand({});
    EXPECT_FALSE(spins());
    // Long enough for the resting map to ask again. The land is already known, so this question
    // must not bring the spinner back, while the unknown land at 100, 100 must.
    pilot.wait(16);
    EXPECT_EQ(questions(), 2);
    EXPECT_FALSE(spins());
    world().centreOn({100, 100});
    EXPECT_TRUE(spins());
}

TEST_F(CityWorldTest, SearchesFromTheCityOutwardsForAFreeResourcePointOfALevel) {
    world().make<PointSearch>(world(), 30);
    // The search wants level 30 or more without a holder: 1029 is one level short, and 2030 has
    // the level but also a uid. Neither fits, so the next question must be about land further out.
    tellLand({"x: 41 y: 12 type: RESOURCE res: 1029", "x: 39 y: 12 type: RESOURCE res: 2030 uid: '9'"});
    const TileArea next = WorldData->area();
    EXPECT_FALSE(next.contains({41, 12})) << "one point has a too low level, the other one is held";
    // The right and top ends are exclusive, so this is the last tile in the upper right of the
    // area. With ends of 153 and 157 it would be 152, 156.
    const std::string place = "x: " + std::to_string(next.right - 1) + " y: " + std::to_string(next.top - 1);
    tellLand({place + " type: RESOURCE res: 3030"});
    tellLand({place + " type: RESOURCE res: 3030"});
    const Tile found{next.right - 1, next.top - 1};
    EXPECT_TRUE(world().screenFrame().contains(world().frameOf(found).centre()));
    world().centreOn({150, 150}, true);
    // An empty answer would send a search that is still running on to other land. The area staying
    // round 150, 150 shows that it has ended.
    tellLand({});
    EXPECT_TRUE(WorldData->area().contains({150, 150})) << "the search is over";
}

TEST_F(CityWorldTest, SeesWhatOthersDoWhileItRests) {
    tellLand({});
    EXPECT_EQ(questions(), 1);
    // After 16 s at rest the map has asked again by itself, but 10 s after that it hasn't yet done
    // so once more.
    pilot.wait(16);
    EXPECT_EQ(questions(), 2);
    tellLand({neighbour});
    EXPECT_TRUE(pilot.sees("CityWorld/name"));
    pilot.wait(10);
    EXPECT_EQ(questions(), 2);
}

TEST_F(CityWorldTest, FollowsOneFingerAtATime) {
    const float before = world().camera().x;
    touches().down(1, {320, 500});
    touches().down(2, {420, 500});
    for (const float way : {20.f, 60.f, 100.f}) {
        touches().move(1, {320 + way, 500});
        touches().move(2, {420 + way, 500});
    }
    touches().up(2, {520, 500});
    touches().move(1, {440, 500});
    touches().up(1, {440, 500});
    // The first finger goes from 320 to 440, and the camera moves the other way by the whole 120,
    // small first step included. Had the second finger counted too, its 100 would make it 220.
    // Lifting that finger must not end the drag either.
    EXPECT_EQ(world().camera().x, before - 120);
}

TEST_F(CityWorldTest, MeetsTheGiantAlsoAboveHisTile) {
    tellLand({"x: 41 y: 13 type: WORLDBOSS"});
    // The giant stands on row 13, but his picture reaches into row 14. A tap 20 below this point
    // still hits him, one 20 above it doesn't.
    const engine::Vec2 above = pointOf({41, 14});
    pilot.tap(engine::Vec2{above.x, above.y - 20});
    EXPECT_EQ(asked("SceWorldBossLoad"), 1);
    pilot.wait(1);
    pilot.tap(engine::Vec2{above.x, above.y + 20});
    EXPECT_EQ(asked("SceWorldBossLoad"), 1) << "a tap beside his head doesn't mean him";
}

TEST_F(CityWorldTest, CutsNamesBetweenCharacters) {
    const auto shown = [this](const std::string& name) {
        // Home is already shown after the first name, so without true the map wouldn't ask again
        // and the new name would have no question to answer.
        world().centreOn(home, true);
        tellLand({"x: 40 y: 12 type: CITY name: '" + name + "'"});
        return pilot.get<engine::Label>("CityWorld/name").text();
    };
    EXPECT_EQ(shown("Thornwick"), "Thornwick");
    EXPECT_EQ(shown("12345678901234567890"), "12345678901234567890");
    // The limit counts bytes, not characters. Twenty digits fit exactly, but seven of these
    // characters take 21 bytes in UTF-8. A cut at 20 would split the seventh, so six with 18 bytes
    // remain.
    EXPECT_EQ(shown("一二三四五六七"), "一二三四五六");
}

TEST_F(CityWorldTest, FollowsTheCity) {
    tellLand({"x: 40 y: 12 type: CITY uid: '7' name: 'Ravenmoor'"});
    tell<pb::SseMarchRelocate>("x: 41 y: 14");
    EXPECT_EQ(questions(), 2);
    tellLand({"x: 41 y: 14 type: CITY uid: '7' name: 'Ravenmoor'"});
    EXPECT_FALSE(WorldData->at(home));
    // The marker sits at the middle of the tile's lower edge, hence half a tile width from the
    // corner.
    EXPECT_EQ(pilot.get("CityWorld/xuanze").position(), cornerOf({41, 14}) + engine::Vec2(tileWidth / 2, 0));

    tell<pb::SseMarchRelocate>("x: 200 y: 150");
    const engine::Vec2 city = pilot.get("CityWorld/xuanze").toScreen({});
    EXPECT_TRUE((engine::Rect{0, 0, 640, 960}.contains(city))) << "the map goes there, however far it is";
}

TEST_F(CityWorldTest, LeadsToAPlaceByItsNumbers) {
    const auto goTo = [this](const char* x, const char* y) {
        pilot.type("Panel_shangbu_shijie/x", std::string(x) + "\n");
        pilot.type("Panel_shangbu_shijie/y", std::string(y) + "\n");
        pilot.tap("Button_sousuo_Clone");
        return WorldData->area();
    };
    EXPECT_EQ(goTo("100", "50"), (TileArea{98, 47, 103, 57}));
    // 350 is brought down to 299, and the empty field stands for row 12 of the city. The area
    // begins three rows below that, at 9.
    EXPECT_EQ(goTo("350", ""), (TileArea{296, 9, 301, 19})) << "the last column, and the player's own row";
    pilot.tap("Button_dingwei_Clone");
    EXPECT_TRUE(WorldData->area().contains(home));
    tellLand({neighbour});
    EXPECT_TRUE(pilot.sees("CityWorld/level"));
    pilot.tap("Button_dingwei_Clone_Clone");
    EXPECT_FALSE(pilot.sees("CityWorld/level"));
}

TEST_F(CityWorldTest, NoticesWhoHasMovedAway) {
    const WorldTarget thornwick{.tile = {41, 13}, .uid = "8", .name = "Thornwick", .level = 15};
    const WorldTarget mine{.tile = {41, 13}, .level = 35, .res = 4035};
    CollectData->add(thornwick);
    CollectData->add(mine);
    // Reads whether the box is open before it closes everything, so that a box from one visit
    // can't count for the next.
    const auto isThere = [&](const WorldTarget& target, const std::vector<std::string>& land) {
        world().visit(target);
        tellLand(land);
        pilot.wait(0.5f);
        const bool missed = AlertMsg->openBox();
        DialogManager->closeAll(true);
        return !missed;
    };
    EXPECT_TRUE(isThere(thornwick, {neighbour}));
    EXPECT_TRUE(isThere(mine, {"x: 41 y: 13 type: RESOURCE res: 4035 uid: '9'"}))
        << "the resource point is there, whoever holds it";
    EXPECT_TRUE(CollectData->cities().at(0).enabled);
    EXPECT_FALSE(isThere(thornwick, {}));
    // Both marks lie on tile 41, 13. The missing lord may switch off his own mark but not that of
    // the resource point.
    EXPECT_FALSE(CollectData->cities().at(0).enabled);
    EXPECT_TRUE(CollectData->resourcePoints().at(0).enabled);

    // The list is stored on the device.
    CollectData->restoreOriginal();
    // Stops here if the stored list has another size, because the lines below index into it.
    ASSERT_EQ(CollectData->cities().size(), 1u);
    EXPECT_EQ(CollectData->cities()[0].target.name, "Thornwick");
    EXPECT_FALSE(CollectData->cities()[0].enabled);
    EXPECT_EQ(CollectData->resourcePoints().at(0).target.res, 4035);
}

TEST_F(CityWorldTest, GivesTheGuideSomethingToPointAt) {
    EXPECT_FALSE(world().getDrawing());
    // Has to be set before toWorld(), which builds the world that shows the drawing. world() must
    // be called again afterwards to reach the new one.
    Config->guideStep = {10, 4};
    Ui->toWorld();
    std::vector<GuideTarget> tapped;
    const Subscription guide =
        Config->dispather.watch(guideTargetTapped, [&](GuideTarget target) { tapped.push_back(target); });
    pilot.picture("world_guide");
    GuideLand& land = *world().getDrawing();
    for (Widget* target : {&land.getMyCity(), &land.getFarm(), &land.getOtherCity()}) pilot.tap(target);
    EXPECT_EQ(tapped, (std::vector{GuideTarget::OwnCity, GuideTarget::Farm, GuideTarget::OtherCity}));
}

}  // namespace
}  // namespace korvalt
