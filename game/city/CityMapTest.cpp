/*
 * Plays fingers on the board of a city scene and compares its place, its zoom and the taps that
 * count with numbers that follow from CityMap's limits. Each test gets a new board with one house
 * on a screen of 640 by 960. Within a test, each step starts from where the last one left the
 * board.
 */
#include "game/city/CityMap.h"

#include "base/Config.h"
#include "engine/Touches.h"
#include "ui/DialogManager.h"
#include "ui/Layers.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using engine::Vec2;

// The inner city's board, 960 units wide and 1440 high, with a house that counts its visitors.
class CityMapTest : public UiTest {
protected:
    CityMapTest() {
        house.setName("house");
        house.setAnchor({0, 0});
        house.setPosition(400, 800);
        house.setSize({100, 100});
        map.onTap(house, [this] { ++visits; });
    }
    // The usual pause is just longer than the second that must pass between two taps that count.
    bool visited(float pause = 1.1f) {
        pilot.wait(pause);
        const int before = visits;
        pilot.tap("house");
        return visits > before;
    }

    CityMap& map = (*Layers)[Layer::Bottom].make<CityMap>("map/cityScene.png", 1440);
    Widget& house = map.content().make<Widget>();
    int visits = 0;
};

TEST_F(CityMapTest, FollowsAFingerUpToTheBars) {
    EXPECT_EQ(map.place(), (Vec2{-180, -460}));
    pilot.drag(&map, {100, 50});
    EXPECT_NEAR(map.place().x, -80, 1) << "the finger has held still, so the map doesn't glide on";
    EXPECT_NEAR(map.place().y, -410, 1);

    // The lower left corner can go up to 0 and to 100, the height of the lower bar, and down to
    // 640 - 960 = -320 and 960 - 90 - 1440 = -570, with 90 for the upper bar.
    const struct { Vec2 way, end; } edges[] = {{{300, 400}, {0, 100}}, {{-300, -400}, {-320, -570}}};
    for (const auto& edge : edges) {
        for (int i = 0; i < 4; ++i) pilot.drag(Vec2{320, 480}, edge.way);
        EXPECT_EQ(map.place(), edge.end);
    }

    const engine::Vec2 corner = map.place();
    // At a height of 1422 the land goes on to 1480 units and the corner can't lie below 1422 - 90
    // - 1480 = -148, so the board has to move. The old height must bring it back.
    for (const float height : {1422.f, 960.f}) map.setSize({640, height});
    EXPECT_EQ(map.place(), corner) << "a window that changes its size for a moment moves nothing";

    pilot.fling(&map, {0, 120});  // 20 units a step
    const float left = map.place().y;
    pilot.wait(0.35f);
    EXPECT_GT(map.place().y, left + 80);
    EXPECT_TRUE(map.rests());
    const int frames = engine::stage().frames();
    for (int i = 0; i < 60; ++i) {
        pilot.wait(1.f / 60);
        engine::stage().draw();
    }
    EXPECT_LE(engine::stage().frames(), frames + 1) << "nothing is drawn while nothing moves";
}

TEST_F(CityMapTest, ZoomsWithTwoFingersAndSpringsBack) {
    engine::Touches& touches = engine::stage().touches();
    const auto part = [&](float wider) {
        touches.down(1, {220, 480});
        touches.down(2, {420, 480});
        for (int i = 1; i <= 10; ++i) touches.move(2, {420 + wider * static_cast<float>(i) / 10, 480});
    };
    part(200);
    EXPECT_NEAR(map.zoom(), 1.36f, 0.001f);
    // The finger that stays goes on dragging.
    touches.up(2, {620, 480});
    const Vec2 place = map.place();
    touches.move(1, {220, 380});
    pilot.wait(0.3f);
    EXPECT_NEAR(map.place().y, place.y - 100, 2);
    touches.up(1, {220, 380});

    // Each case starts where the last one came to rest, at 0.0018 a unit: 1.36 + 0.36 = 1.72,
    // which springs back to 1.5; then 1.86, cut to 1.75. Three times 0.342 less gives 1.158, 0.816
    // and 0.474, cut to 0.67, from where it springs to 0.77.
    const struct {
        float wider, furthest, rest;
    } cases[] = {{200, 1.72f, 1.5f},
                 {200, 1.75f, 1.5f},
                 {-190, 1.158f, 1.158f},
                 {-190, 0.816f, 0.816f},
                 {-190, 0.67f, 0.77f}};
    for (const auto& row : cases) {
        part(row.wider);
        EXPECT_NEAR(map.zoom(), row.furthest, 0.002f);
        touches.up(1, {220, 480});
        touches.up(2, {420 + row.wider, 480});
        pilot.wait(0.25f);
        EXPECT_NEAR(map.zoom(), row.rest, 0.002f);
    }
    touches.wheel(-1, {320, 480});
    pilot.wait(0.25f);
    EXPECT_NEAR(map.zoom(), 0.77f, 0.002f) << "the wheel";
}

TEST_F(CityMapTest, TellsTapsFromAllElse) {
    EXPECT_TRUE(visited());
    EXPECT_FALSE(visited(0.5f)) << "a finger that taps twice means one tap";
    // Without this pause the drag could fail to count merely for coming too soon after a tap.
    pilot.wait(1.1f);
    pilot.drag("house", {30, 0});
    EXPECT_EQ(visits, 1);
    pilot.tap(Vec2{320, 700});
    EXPECT_TRUE(visited(0)) << "a tap on the grass means nothing";

    pilot.wait(1.1f);
    // Not modal, so that the board refuses the tap because a dialog moves, not because the dialog
    // covers it.
    open<Dialog>("sec_goumaichenggong", DialogStyle{.modal = false});
    EXPECT_FALSE(visited(0)) << "a dialog is just opening";

    map.setTouchable(false);
    EXPECT_FALSE(visited());
    map.setTouchable(true);

    // The guide lets through what it asks for, and the board holds still.
    const Vec2 place = map.place();
    for (const auto& [step, allowed] : {std::pair{GuideStep{5, 4}, true}, {GuideStep{5, 3}, false}}) {
        Config->guideStep = step;
        EXPECT_EQ(visited(), allowed) << step.step;
        pilot.drag(&map, {50, 50});
        pilot.pinch(&map, 2);
        EXPECT_EQ(map.place(), place);
    }
}

}  // namespace
}  // namespace korvalt
