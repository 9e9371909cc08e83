/*
 * Drives the windows of buildings and of the wall against a scripted server: the tests send
 * protocol messages, tap widgets by name, and read back texts, button states and the requests that
 * arrived. The fixture first sends a player, a city and resources, so that a test begins with
 * known levels and amounts. Its helpers then change one thing at a time through further messages,
 * and open a window followed by a short wait. The look tests run the same fixture on several
 * screens, where later pictures build on the state that earlier steps left behind.
 */
#include "game/building/BuildingWindow.h"

#include "engine/Button.h"
#include "game/building/BuildingInfoWindow.h"
#include "game/city/TownWindow.h"
#include "game/city/WallData.h"
#include "game/city/WallWindow.h"
#include "game/testing/GameTest.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

// Two buildings of the same type, 101, with ids of their own. For the types 1 to 9 the id equals
// the type, so only these two can show whether a window goes by id or by type.
constexpr int firstFarm = 101, secondFarm = 102;

class BuildingWindowTest : public GameTest {
protected:
    // Leaves the castle (type 1) at level 12, type 7 at level 30, and the rest of the types up to
    // 9 at level 5. The expected texts below depend on these numbers and on the 500 gems.
    explicit BuildingWindowTest(engine::StageSettings settings = {}) : GameTest(settings) {
        pb::SseVip vip;
        vip.set_level(1);
        server.send(vip);
        pb::SseUserData rich;
        rich.set_gem(500);
        server.send(rich);
        pb::SseCity city;
        city.set_buildnum(2);
        for (int type = 1; type <= 9; ++type)
            add(*city.mutable_construction(), type, type, type == 1 ? 12 : type == 7 ? 30 : 5);
        add(*city.mutable_construction(), firstFarm, 101, 3);
        add(*city.mutable_construction(), secondFarm, 101, 6);
        server.send(city);
        give(1'280'000);
    }

    // The same helper fills the first city message and later updates, as both have a list of
    // buildings to add to.
    template <class List>
    static void add(List& list, int id, int type, int level) {
        auto& building = *list.Add();
        building.set_id(id);
        building.set_type(static_cast<pb::SseCity::Type>(type));
        building.set_level(level);
    }
    // Type 3 gets a third of the amount, so that one resource can run short while the others
    // suffice: 1,280,000 leaves 426,666 of it, the 426K of stone in the pictures.
    void give(int amount) {
        pb::SseResource resources;
        for (int type = 1; type <= 5; ++type) {
            auto& resource = *resources.add_res();
            resource.set_type(static_cast<pb::SseResource::Type>(type));
            resource.set_base(type == 3 ? amount / 3 : amount);
        }
        server.send(resources);
    }
    // Keeps the buildnum of the first city message, so that an update changes nothing but what the
    // test puts into it.
    void update(const std::function<void(pb::SseCityUpdate&)>& change) {
        pb::SseCityUpdate update;
        update.set_buildnum(2);
        change(update);
        server.send(update);
    }
    // The action carries the moment of its end on the server's clock, not a duration.
    void work(int id, int seconds) {
        update([&](auto& update) {
            auto& action = *update.add_actionupdate();
            action.set_id(id);
            action.set_time(static_cast<int>(ServerTimeData->serverNowTimeS()) + seconds);
        });
    }
    // Half a second passes before the window is returned, so a countdown in it has already run
    // that long.
    template <class T = BuildingWindow>
    T& show(int id = 0) {
        T& window = open<T>({.building = id});
        pilot.wait(0.5f);
        return window;
    }
    BuildingWindow& show(Building building) { return show(idOf(building)); }
    // Counts from the start of the test, not since the last call.
    auto asked(const std::string& name) { return std::ranges::count(server.heard, name); }
};

TEST_F(BuildingWindowTest, AsksOnceUntilItIsAnswered) {
    // Looks the button up at each call, because showAnew closes the window that held the last one.
    const auto awake = [&] { return pilot.get<engine::Button>("anniu2").enabled(); };
    const auto showAnew = [&](int id) {
        // With the old window closed, a button that stays disabled proves that the pending order
        // is remembered outside the window.
        DialogManager->closeAll(true);
        show(id);
    };
    showAnew(8);
    pilot.tap("anniu2");
    give(1'300'000);  // a refresh doesn't wake the button
    EXPECT_FALSE(awake());
    showAnew(firstFarm);
    EXPECT_TRUE(awake()) << "nothing was ordered for this building";
    showAnew(8);
    EXPECT_FALSE(awake()) << "the order is still under way";

    // A refusal ends the wait as well: the button wakes without a second request having been sent.
    pb::SseCityUpgrade refusal;
    refusal.set_id(8);
    refusal.set_result(204);
    server.send(refusal);
    pilot.wait(0.1f);
    EXPECT_TRUE(awake());
    EXPECT_EQ(asked("SceCityUpgrade"), 1);

    // Now the button is disabled for another reason: 10 of each resource, and 3 of type 3, don't
    // pay for the upgrade.
    give(10);
    EXPECT_FALSE(awake());
}

TEST_F(BuildingWindowTest, FollowsTheWork) {
    show(Building::Depot);
    work(8, 100);
    EXPECT_FALSE(pilot.sees("anniu2"));
    EXPECT_EQ(View(pilot.get<Widget>("btnSpeedUp")).textOf("price"), "2");
    // After 60 of the 100 seconds 40 are left. Label and price follow the clock by themselves, as
    // no message comes in between.
    pilot.wait(60);
    EXPECT_EQ(View(pilot.get<Widget>("btnSpeedUp")).textOf("price"), "1");
    EXPECT_EQ(View(pilot.get<Widget>("jindutiao")).textOf("Label"), "00:40");
    const std::pair<const char*, const char*> buttons[] = {{"btnSpeedUp", "SceCitySpeed"},
                                                           {"anniu1", "SceCityCancel"}};
    for (const auto& [button, request] : buttons) {
        pilot.tap(button);
        pilot.wait(0.5f);
        pilot.picture(std::string("question_") + button);
        // The tap alone must send nothing. The request goes out once the question is confirmed
        // with "queding".
        EXPECT_EQ(asked(request), 0);
        pilot.tap("queding");
        pilot.wait(0.5f);
        EXPECT_EQ(asked(request), 1);
        // A request on its way keeps both buttons disabled, so the connection is made anew before
        // the next round taps the other one.
        Transport->Connect("localhost", "1", "a");  // the answer is lost
        server.open();
    }
    // With the 60 seconds above and four waits of half a second this makes 107, more than the 100
    // that the work takes. The server hasn't reported the end yet.
    pilot.wait(45);
    EXPECT_FALSE(pilot.get<engine::Button>("btnSpeedUp").enabled()) << "the time is up";
    // An action without a time is one that waits. It has no price to speed it up, but can still be
    // cancelled.
    update([](auto& update) { update.add_actionupdate()->set_id(8); });
    EXPECT_EQ(View(pilot.get<Widget>("jindutiao")).textOf("Label"), "Waits its turn");
    EXPECT_FALSE(pilot.get<engine::Button>("btnSpeedUp").enabled());
    EXPECT_TRUE(pilot.get<engine::Button>("anniu1").enabled());
    // The end of the work and the new level come in one message. At level 30 the tip replaces the
    // upgrade button.
    update([](auto& update) {
        update.add_actiondelete(8);
        add(*update.mutable_constructionupdate(), 8, 8, 30);
    });
    EXPECT_TRUE(pilot.sees("jianzhu_cailiao_top_tip"));
    EXPECT_FALSE(pilot.sees("anniu2"));
}

TEST_F(BuildingWindowTest, TellsWhatTheNextLevelBrings) {
    const auto& window = show(Building::Castle);
    // Changes the castle's level under the open window, and gives an empty text when the panel
    // "levels" is hidden.
    const auto raise = [&](int level) {
        update([&](auto& update) { add(*update.mutable_constructionupdate(), 1, 1, level); });
        return pilot.sees("levels") ? window.textOf("gains") : "";
    };
    EXPECT_EQ(raise(2), "+500 an hour\nStorage +1000\n+ Academy\n+ Warehouse");
    EXPECT_EQ(raise(30), "");
    EXPECT_EQ(raise(0), "") << "there is no current level to compare with yet";
    EXPECT_EQ(gains(Building::Academy, 5), (std::vector<std::string>{"Speed +2%", "Research +3"}));
    // The second barracks bring the same as the first.
    EXPECT_EQ(gains(Building::Barrack2, 4), gains(Building::Barrack, 4));
}

TEST_F(BuildingWindowTest, IsAboutItsOwnField) {
    Config->scene = SceneKind::Resource;
    auto& window = show(firstFarm);
    // Both farms have type 101, so a window that went by type would now show level 7.
    update([](auto& update) { add(*update.mutable_constructionupdate(), secondFarm, 101, 7); });
    EXPECT_EQ(window.textOf("Label_lv"), "(Level 3)");
    // Work on the other farm leaves "anniu3" in place; work on this one takes it away.
    work(secondFarm, 100);
    EXPECT_TRUE(pilot.sees("anniu3"));
    work(firstFarm, 100);
    EXPECT_FALSE(pilot.sees("anniu3"));
    update([](auto& update) { update.add_constructiondelete(firstFarm); });
    EXPECT_FALSE(window.isOpened()) << "nothing is left to be shown";
    // The building is gone by now, so the window must not stay open, and the reference that show
    // returns isn't used.
    show(firstFarm);
    EXPECT_EQ(DialogManager->find<BuildingWindow>(), nullptr);
}

TEST_F(BuildingWindowTest, ChecksAlsoWhatCantBeSeen) {
    RequirementList list(show(Building::Depot));
    // Six rows, of which the last may lie outside the visible part of the list. Its lack must
    // count all the same.
    std::vector<Requirement> needs(6, {.name = "a level", .needed = 1, .owned = 1});
    EXPECT_TRUE(list.show(needs));
    needs.back().owned = 0;
    EXPECT_FALSE(list.show(needs));
    EXPECT_FALSE(pilot.get<engine::Button>("anniu2").enabled());
}

TEST_F(BuildingWindowTest, TheWallIsWholeUntilItIsDamagedAndThenRepairedAtOnce) {
    const auto& wall = show<WallWindow>();
    EXPECT_FALSE(pilot.sees("jiasu"));
    // 3,000 points are missing and 10 come back a second, which makes 300 seconds, or "05:00".
    WallData->maxHp = 10'000;
    WallData->base = 7'000;
    WallData->speed = 10;
    WallData->update = ServerTimeData->serverNowTimeS();
    // The fields were set directly, without a message, so the window has to be told.
    WallData->changed.emit();
    EXPECT_EQ(wall.textOf("shijian_shuaxin"), "05:00");
    pilot.tap("jiasu");
    pilot.wait(0.5f);
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceWallSpeed"), 1);
    // The server's answer carries no values; its arrival alone makes the wall whole.
    server.send(pb::SseWallSpeed());
    pilot.wait(0.1f);
    EXPECT_EQ(wall.textOf("shijian_shuaxin"), phrase("KV_Wall_Full_Hp"));
    EXPECT_FALSE(pilot.sees("jiasu"));
}

struct BuildingLookTest : OnAllScreens<BuildingWindowTest> {
    BuildingLookTest() : OnAllScreens("building") {}
    // Closes everything after the picture, so that the next step starts without a window left from
    // this one.
    void picture(const std::string& name, const std::string& words = "…") {
        OnAllScreens::picture(name, words);
        DialogManager->closeAll(true);
        pilot.wait(0.5f);
    }
};

TEST_P(BuildingLookTest, Pictures) {
    show<TownWindow>();
    // Two needs are unmet: the Barracks are at level 5 of 11, and stone is at 426K of 670K. That
    // greys the button, although there is enough wood.
    picture("castle",
            "Makes 7680 gold an hour, keeps 410K of each resource. level 12 next level 13 +900 an hour "
            "Storage +180K Fields +3 What Needed You have Icon_Barrack_icon Barracks Level 11 Level 5 no "
            "stone_small Stone 670K 426K no wood_small Wood 670K 1.28M yes … time 07:10:00 Upgrade (grey)");
    show(Building::Academy);
    picture("top", "This is the highest level. … Academy (Level 30)");
    // One second after the update 8,501 of 12,000 are there, about 71%. The missing 3,499 take as
    // many seconds, which is 58:19.
    WallData->maxHp = 12'000;
    WallData->base = 8'500;
    WallData->speed = 1;
    WallData->update = ServerTimeData->serverNowTimeS();
    show<WallWindow>();
    picture("wall", "time 58:19 71% 8501/12,000 Repair gem_small 59");
    // show passes on a building but no tab, so the window is opened directly and the wait is done
    // here.
    open<WallWindow>({.tab = 3});
    pilot.wait(0.5f);
    picture("wall_explained");
    work(8, 60);
    show(Building::Depot);
    picture(
        "works",
        "level 5 next level 6 Storage +6800 work Level 6 is being built 79% 00:59 Stop Speed up gem_small 1");
    Config->scene = SceneKind::Resource;
    show(firstFarm);
    picture("farm",
            "Makes 1725 food an hour, and keeps 6900 more of it. level 3 next level 4 +675 an hour Storage "
            "+2700 … Demolish time 00:26 Upgrade Building");
    BuildingInfoWindow::alert(levelRow(Building::Castle, 14));
    pilot.wait(0.5f);
    picture("info", "Barracks Level 12 Level 5 no stone_small Stone 970K 426K no");
    // Level 0 stands for a building not yet built: the button offers to build it.
    update([](auto& update) { add(*update.mutable_constructionupdate(), 6, 6, 0); });
    show(Building::Forge);
    picture("unbuilt", "Castle Level 5 Level 12 yes … time 00:03 Build Building");
    show(Building::Barrack);
    picture("barracks", "level 5 next level 6 Speed +2% + Swordsman");
    // Comes last, because the words expected above are English.
    LanguageManager->changeLang("zh-CN");
    show<WallWindow>();
    picture("wall_chinese");
    show<TownWindow>();
    picture("castle_chinese");
}

INSTANTIATE_TEST_SUITE_P(Screens, BuildingLookTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
