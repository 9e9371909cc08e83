/*
 * Tests the inner city: which buildings are locked, what a tap opens, how a finished upgrade is
 * told, how the countdown runs and how the nameplates lie on screens of many heights. Opened takes
 * the place of three real windows and notes in a static member which building it was opened for.
 * The last test needs real sizes and touches, so it runs the same fixture in a window.
 */
#include "game/city/CityScene.h"

#include "engine/Label.h"
#include "engine/Touches.h"
#include "engine/testing/TestWindow.h"
#include "game/city/testing/CityTest.h"
#include "ui/BaseWindow.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr int barrack = idOf(Building::Barrack), depot2 = idOf(Building::Depot2);

// What a tap opens.
struct Opened : BaseWindow {
    explicit Opened(const WindowTarget& about) : BaseWindow(WindowTabs{}, "") { last = about.building; }
    inline static int last = 0;
};

class CitySceneTest : public CityTest {
protected:
    CitySceneTest() {
        for (const char* name : {"TownWindow", "CampWindow", "WarehouseWindow"}) Windows->add<Opened>(name);
    }
    CityScene& scene() { return *CityScene::getCityScene(); }
    const std::string& told() { return pilot.get<engine::Label>("sec_goumaichenggong/message").text(); }
};

TEST_F(CitySceneTest, OpensWhatTheCastleAllows) {
    tell({{1, 1}, {barrack, 0}});
    // Level 0 doesn't mean locked: the building isn't there yet, but this castle already allows
    // it.
    EXPECT_FALSE(scene().building(Building::Barrack).locked());
    pilot.tap("Academy");
    pilot.wait(0.5f);
    EXPECT_TRUE(pilot.sees("2ji_tanchuang_tishi/message")) << "it tells which level of the castle is needed";
    pilot.tap("queding");
    pilot.wait(1.2f);
    pilot.tap("Castle");
    pilot.wait(0.5f);
    EXPECT_EQ(Opened::last, 1);

    // Behind a window nobody would see the animation, so there is only the line.
    tellOf(barrack, 2);
    pilot.wait(0.1f);
    // Level 2 is high enough for the light. showLevelUp() leaves it out because Opened is a
    // BaseWindow and is still there.
    EXPECT_FALSE(pilot.sees("LevelUp"));
    EXPECT_EQ(told(), "Upgrade finished: Barracks");

    // The padlock opens before the player's eyes, and the castle celebrates.
    DialogManager->closeAll();
    pilot.wait(0.5f);
    tellOf(1, 12);
    // The building counts as open at once, while its padlock stays in sight for the animation and
    // is gone only at the later check.
    EXPECT_FALSE(scene().building(Building::Academy).locked());
    pilot.wait(0.1f);
    EXPECT_TRUE(pilot.sees("Academy/Lock"));
    EXPECT_TRUE(pilot.sees("LevelUp"));
    pilot.wait(0.2f);
    pilot.picture("city_level_up");
    pilot.wait(1);
    EXPECT_FALSE(pilot.sees("Academy/Lock"));
    // showLevelUp() gives this line when the light has played to its end, hence the wait before
    // it.
    EXPECT_EQ(told(), "Upgrade finished: Castle");
}

TEST_F(CitySceneTest, CountsByTheServersClock) {
    tell({{1, 12}, {depot2, 2}}, {depot2});
    const auto left = [&] { return pilot.get<engine::Label>("jindutiao/Label").text(); };
    EXPECT_EQ(left(), "00:59");
    // Time also passes while the device sleeps and nothing is drawn.
    pilot.clock().advance(50'000);
    pilot.wait(0.3f);
    EXPECT_EQ(left(), "00:09");
    // Longer than the 9 seconds left, so the countdown runs out while the work is still among the
    // actions.
    pilot.wait(20);
    EXPECT_TRUE(pilot.sees("LevelUpPoint")) << "only the server says that it is done";
    pb::SseCityUpdate done;
    done.add_actiondelete(depot2);
    server.send(done);
    EXPECT_FALSE(pilot.sees("LevelUpPoint"));
    EXPECT_FALSE(pilot.sees("jindutiao"));
}

// The window reads the look as soon as it opens.
struct CityInAWindowTest : host::TestFolders, engine::TestWindow, CitySceneTest {};

TEST_F(CityInAWindowTest, AtFirstEachNameIsWhollyInSightOrHidden) {
    std::map<int, int> grown{{1, 20}};
    // These two are named by hand; the loop adds the types with the values 2 to 9.
    std::vector buildings{Building::Castle, Building::Pata};
    for (int id = 2; id <= 9; ++id) {
        grown[id] = 18;
        buildings.push_back(static_cast<Building>(id));
    }
    // With full stores the plates can also show the arrow, which makes them wider and so harder to
    // place.
    tellStores(900'000'000);
    tell(grown);
    for (const char* button : {"Button_junqing2", "Button_huzhu", "Button_huodong_day"})
        pilot.get<Widget>(button).setVisible(true);
    const auto inSight = [this](engine::Vec2 point) {
        // Finds what a touch at this point would meet. If a button or the chat lies over the name,
        // that isn't inside the scene, and the point counts as hidden.
        const Widget* met = engine::stage().touches().find(point);
        return point.x > 0 && point.x < 640 && point.y > 0 && met && met->isInside(scene());
    };
    for (int height = 853; height < 1900; height += 8) {
        // The board hasn't been moved by hand, so CityScene::setSize() lays it out anew for each
        // height.
        resize(640, height);
        EXPECT_EQ(scene().zoom(), 1);
        for (const Building type : buildings) {
            const engine::Rect name = scene().building(type).plate().screenFrame();
            const engine::Vec2 middle = name.centre();
            // Four points, each one unit inside the middle of an edge. A name whose left end alone
            // is under a button gives 3 and fails; 0 is wholly hidden and 4 wholly in sight.
            const int seen = inSight({name.x + 1, middle.y}) + inSight({name.right() - 1, middle.y}) +
                             inSight({middle.x, name.y + 1}) + inSight({middle.x, name.top() - 1});
            EXPECT_TRUE(seen == 0 || seen == 4) << nameOf(type) << " on a screen " << height << " high";
        }
    }
}

}  // namespace
}  // namespace korvalt
