/*
 * Checks the shortcut column by sending messages as the game server would and looking at the
 * widgets that result. The tests of LeftColumnTest run on each screen size and compare pictures
 * and frames. Those of LeftColumnRules run once, on default settings, and check places, flashes
 * and the arrow. The helpers send whole lists, so the difference from the list before decides what
 * is news.
 */
#include "game/main/LeftColumn.h"

#include "engine/Button.h"
#include "game/city/CityScene.h"
#include "game/task/TaskData.h"
#include "game/testing/LordTest.h"
#include "protocol/march.pb.h"
#include "protocol/mission.pb.h"
#include "protocol/player.pb.h"
#include "protocol/union.pb.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

class LeftColumnTest : public OnAllScreens<LordTest> {
protected:
    // GetParam() works only in tests with a parameter. As a default argument it is not evaluated
    // when LeftColumnRules passes its own settings, so TEST_F can be used there.
    explicit LeftColumnTest(engine::StageSettings screen = GetParam()) : OnAllScreens("column", screen) {
        enter();
        tell();
    }

    void tellLevel(int level) {
        lord.mutable_user()->set_level(level);
        tell(lord.user());
    }
    // One friendly march always comes along, so that even tellEnemies(0) sends a list with one
    // entry. The enemies have the ids 1 to count: going from 2 to 3 adds only enemy 3.
    void tellEnemies(int count) {
        pb::SseMarchIncome income;
        for (int i = 1; i <= count; ++i) income.add_marchincome()->set_marchid(std::to_string(i));
        income.add_marchincome()->set_state(pb::SseMarch::HelpDefendForward);
        tell(income);
    }
    // The ids begin at 2, so tellGathered(2) sends the armies 2 and 3, of which 2 may be known
    // already.
    void tellGathered(int armies = 1) {
        pb::SseMarch marches;
        for (int i = 1; i <= armies; ++i) {
            auto& march = *marches.add_march();
            march.set_id(1 + i);
            march.set_state(pb::SseMarch::AttackResourceDig);
            march.set_reach(1);
        }
        tell(marches);
    }
    void tellAlliance(const std::string& id) {
        pb::SseUnion alliance;
        alliance.mutable_selfunion()->set_id(id);
        tell(alliance);
    }
    // So many tasks are done and not rewarded yet: levels of the barracks.
    void tellDone(int missions) {
        pb::SseMission tasks;
        for (int level = 1; level <= missions; ++level) tasks.add_mission(209000 + level);
        tell(tasks);
        pilot.wait(0.1f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, LeftColumnTest, allScreens(), screenName);

TEST_P(LeftColumnTest, TellsWhatWaits) {
    picture("quiet", "VIP 5 … 15 4 … 1/1 2/2 1/1 1/2");
    tellEnemies(12);
    tellGathered();
    tellDone(3);
    tellAlliance("7");
    pb::SseUnionHelpList requests;
    requests.add_help()->set_uid("8");
    tell(requests);
    pilot.wait(1);  // until the last line has gone
    // The tasks are now 3. The friendly march raises the reports from 4 to 5, next to 1 gathered
    // army, and the 12 enemies have their own badge.
    picture("news", "VIP 5 … 3 … 5 1 … 12");
    // The count of 0 starts the wait of one second. The level may follow, because it is read only
    // at the end of that wait.
    tellDone(0);
    tellLevel(1);
    pilot.wait(1);  // until the arrow comes
    picture("arrow", "VIP 5 … jiantou … 12");
}

TEST_P(LeftColumnTest, HidesNoNameOfTheCityAtFirst) {
    pilot.wait(1.5f);
    using enum Building;
    constexpr float glow = 6;
    for (const auto& child : pilot.get<Widget>("Panel_huodong").children()) {
        const engine::Rect button = child->screenFrame();
        for (const Building type : {Pata, MFactory, Union, Castle, Academy, Forge, Barrack, Barrack2}) {
            const CityBuilding& building = CityScene::getCityScene()->building(type);
            const engine::Rect name = building.plate().screenFrame();
            EXPECT_FALSE(
                name.meets({button.x, button.y - glow, button.width + glow, button.height + 2 * glow}))
                << building.name() << " and " << child->name();
        }
    }
}

class LeftColumnRules : public LeftColumnTest {
protected:
    LeftColumnRules() : LeftColumnTest({}) {}

    // How far below the first button each one stands.
    std::vector<float> places() {
        // The slowest movement takes about a quarter of a second, so all buttons have arrived. The
        // gift button can serve as the origin even while hidden, since arrange() leaves a hidden
        // button where it is.
        pilot.wait(0.5f);
        const float top = pilot.get<Widget>("Button_libao").position().y;
        std::vector<float> places;
        for (const char* name :
             {"Button_libao", "Button_task", "Button_junqing", "Button_huzhu", "Button_huodong"})
            if (auto& button = pilot.get<Widget>(name); button.visible())
                places.push_back(top - button.position().y);
        return places;
    }
    bool shines(const std::string& button) const { return pilot.sees(button + "/flash_effect"); }
    bool points() {
        pilot.wait(1.1f);
        return pilot.sees("Button_task/jiantou");
    }
};

TEST_F(LeftColumnRules, WhatTheLordDoesNotHaveLeavesNoGap) {
    tellAlliance("");
    tellLevel(2);
    // Gifts, tasks and notices, 74 apart: level 2 is too low for the reports, which need 3. During
    // the guide, gifts and notices go as well, and the tasks move up to 0.
    EXPECT_THAT(places(), ElementsAre(0, 74, 148));
    Config->guideStep = GuideStep{6, 1};
    Config->dispather.send(intoGuide);
    EXPECT_THAT(places(), ElementsAre(0)) << "the guide leads to the tasks";
    Config->guideStep.reset();
    Config->dispather.send(intoGuide);
    tellLevel(4);
    EXPECT_THAT(places(), ElementsAre(0, 74, 148, 222)) << "he has skipped level 3";
    tellAlliance("7");
    EXPECT_THAT(places(), ElementsAre(0, 74, 148, 222, 296));
    tellAlliance("");
    EXPECT_THAT(places(), ElementsAre(0, 74, 148, 222));
    // The level in the message is one higher than the one shown.
    EXPECT_EQ(View(pilot.get<Widget>("Button_vip")).textOf("Label"),
              "VIP " + std::to_string(lord.vip().level() - 1));
}

TEST_F(LeftColumnRules, NewsShinesUntilThePlayerLooks) {
    tellEnemies(0);
    EXPECT_FALSE(pilot.sees("Button_junqing2"));
    tellEnemies(2);
    tellGathered();
    EXPECT_EQ(View(pilot.get<Widget>("Button_junqing2")).textOf("Label"), "2");
    EXPECT_EQ(pilot.get<Widget>("Button_junqing2").position().y,
              pilot.get<Widget>("Button_junqing").position().y);
    for (const char* button : {"Button_junqing", "Button_junqing2"}) {
        EXPECT_TRUE(shines(button));
        pilot.tap(button);
        EXPECT_FALSE(shines(button));
        // In the first round army 3 arrives while the report window is open, so it is no news
        // there. Enemy 3 belongs to the other button, which shines already.
        tellGathered(2);
        tellEnemies(3);
        DialogManager->closeAll(true);
        pilot.wait(0.5f);
        EXPECT_FALSE(shines(button)) << "the news came while its window was open";
    }
    tellGathered(2);
    tellEnemies(1);
    EXPECT_FALSE(shines("Button_junqing") || shines("Button_junqing2"))
        << "those armies are no news after a login";
    // Army 4 is new, and enemy 2 was missing from the last list, so both buttons have news again.
    tellGathered(3);
    tellEnemies(2);
    EXPECT_TRUE(shines("Button_junqing") && shines("Button_junqing2"));
}

TEST_F(LeftColumnRules, PointsAtTheTasksOnceALogin) {
    tellLevel(5);
    tellDone(0);
    // Finished tasks end the wait that the line before has started, so no arrow comes after the
    // 1.1 seconds in points().
    tellDone(2);
    EXPECT_FALSE(points()) << "other tasks are done already";
    tellDone(0);
    EXPECT_TRUE(points());
    Config->dispather.send(taskWinOpened);
    tellDone(0);
    EXPECT_FALSE(points());
    // This forgets that the arrow was shown and the window opened. What holds the arrow back now
    // is level 6 alone.
    modules.restoreOriginal();
    tellLevel(6);
    tellDone(0);
    EXPECT_FALSE(points()) << "he knows where they are";
}

}  // namespace
}  // namespace korvalt
