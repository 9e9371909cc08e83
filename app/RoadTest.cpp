// Plays the game against the real local server, as a player would. Pictures of it: build/pictures/road_*.png.
#include <gmock/gmock.h>

#include "app/testing/LocalGameTest.h"
#include "base/ServerTimeData.h"
#include "engine/Audio.h"
#include "engine/Button.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/testing/TestBattle.h"
#include "host/testing/LogCapture.h"
#include "host/testing/Zip.h"
#include "net/ConnectServerManager.h"
#include "server/rules/LoginRewards.h"
#include "state/CityData.h"
#include "state/DailyData.h"
#include "state/ResourceData.h"
#include "state/UserData.h"
#include "ui/DialogManager.h"
#include "ui/ListPanel.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using RoadTest = LocalGameTest;

// The size goes to the base class in the constructor, so the game starts on that screen instead of
// being resized later.
struct Screens : RoadTest, testing::WithParamInterface<host::ScreenSize> {
    Screens() : RoadTest(GetParam()) {}
};

TEST_P(Screens, ANewPlayerEntersAndPlays) {
    road.enterAsNewPlayer("Ada");
    EXPECT_EQ(UserData->name(), "Ada");
    EXPECT_EQ(entries, 1);
    timePasses();
    road.playFirstHour();
    EXPECT_EQ(CityData->level(Building::Castle), 3);
    EXPECT_EQ(UserData->gems(), 49);
}

// The name comes from the width alone, as in Wide640, so two screens of the same width would
// clash.
INSTANTIATE_TEST_SUITE_P(Road, Screens,
                         testing::Values(host::ScreenSize{640, 960}, host::ScreenSize{720, 1600},
                                         host::ScreenSize{1080, 2340}, host::ScreenSize{1536, 2048}),
                         [](const auto& screen) { return "Wide" + std::to_string(screen.param.width); });

// Four ways back for one and the same lord: silently, by a yes to the question, by a new login
// after a no, and after a stay in the background. Each part ends with a new entry, because the
// next one needs a living connection to break.
TEST_F(RoadTest, TheGameSurvivesItsServer) {
    road.enterAsNewPlayer("Ada");
    server.stop();
    road.waitFor("sceneloading");
    pilot.wait(4);
    road.picture("silent_reconnect");
    EXPECT_EQ(CityData->level(Building::Castle), 1) << "the picture from before stays";
    server.start();
    server->misbehave([](server::Mischief& mischief) { mischief.delay = 300; });
    EXPECT_TRUE(entersAgain()) << "silently, after several tries";
    // Mischief lasts until it is replaced; an empty one ends the delay before the next part
    // begins.
    server->misbehave([](server::Mischief& mischief) { mischief = {}; });

    server.stop();
    // The question follows the silent tries, so it gets 12 seconds instead of 10.
    road.waitFor("2ji_tanchuang_tishi", 12);
    road.picture("retry");
    server.start();
    pilot.tap("queding");
    EXPECT_TRUE(entersAgain()) << "after a question";

    server.stop();
    road.waitFor("2ji_tanchuang_tishi", 12);
    // The server is back before the answer is given, so that the login after the no finds it.
    server.start();
    pilot.tap("quxiao");
    road.waitFor("TextButton_jinru");
    road.picture("returning_player");
    pilot.tap("TextButton_jinru");
    EXPECT_TRUE(entersAgain()) << "by a new login";

    engine::stage().backgrounded().emit(true);
    // The clock has to jump between the two signals: the game measures how long it was away, here
    // 31 seconds.
    pilot.clock().setTime(host::getTime() + 31);
    engine::stage().backgrounded().emit(false);
    EXPECT_TRUE(entersAgain()) << "after a while in the background";
    EXPECT_TRUE(pilot.until([] { return UserData->name() == "Ada"; }));
}

TEST_F(RoadTest, ABattleEndsWithTheConnection) {
    road.enterAsNewPlayer("Ada");
    TestBattle battle;
    battle.attacker(0, 20001, 100);
    battle.defender(0, 10001, 100);
    for (int i = 0; i < 40; ++i) battle.round({{.slot = 0, .target = 0, .harm = 10, .drop = 1}});
    // The same battle is cut off after different times, so that the connection ends at different
    // points of its course.
    for (const float seconds : {0.7f, 4.f, 12.f}) {
        playBattle(battle.record);
        pilot.wait(seconds);
        server.stop();
        road.waitFor("sceneloading");
        server.start();
        EXPECT_TRUE(entersAgain());
        EXPECT_FALSE(DialogManager->find<SceneBattle>());
        // The sound of the city must be back too, not just the window of the battle gone.
        EXPECT_TRUE(engine::stage().audio().isPlaying("sound/cityGround.mp3"));
        // Leads over to the other scene, so that the city is seen to answer a tap after the battle
        // was torn away.
        pilot.tap("Button_qiehuan");
        pilot.wait(0.5f);
    }
    road.picture("after_battle");
}

TEST_F(RoadTest, ThePlayerHasACityInEachRegion) {
    road.enterAsNewPlayer("Ada");
    const auto goTo = [&](int region) {
        openWindow("SettingWindow");
        pilot.wait(0.5f);
        road.open("serverList", "CheckBox_2");
        pilot.tap("CheckBox_2");
        pilot.wait(0.5f);
        // The rows share the name of their button, so it is fetched through its row and tapped
        // directly. The cast to a reference throws if the last child isn't the list, which ends
        // the test there instead of tapping something else.
        Widget& list = pilot.get<Widget>("denglu_xuanzefuwuqi_1/ScrollView_qu");
        pilot.tap(&dynamic_cast<ListPanel&>(*list.children().back()).row(region).get("TextButton_1_Clone"));
    };
    goTo(2);
    road.waitFor("tiName");
    road.picture("other_region");
    // Closing the question for a name gives up the move: no new lord is made, and the old city
    // must still open its castle.
    road.closeWindow();
    EXPECT_EQ(UserData->name(), "Ada") << "he stays where he was";
    road.open("Castle", "anniu2");
    road.closeWindow();

    goTo(2);
    road.waitFor("tiName");
    pilot.type("tiName", "Bea");
    pilot.tap("TextButton_queren");
    EXPECT_TRUE(entersAgain());
    // The name is waited for, as it may arrive later than the scene.
    EXPECT_TRUE(pilot.until([] { return UserData->name() == "Bea"; }));
    road.picture("other_city");
    goTo(1);
    EXPECT_TRUE(entersAgain());
    EXPECT_TRUE(pilot.until([] { return UserData->name() == "Ada"; }));
}

TEST_F(RoadTest, TomorrowsGiftIsThereAtTheNextLogin) {
    road.enterAsNewPlayer("Ada");
    server->change("Ada", server::announceNextDay);
    road.waitFor("libao_ciridl");
    road.picture("tomorrow");
    pilot.tap("libao_ciridl/btnClose");
    // Both sides have to reach the next day: this moves the server, and the clock below moves the
    // client by 86'400 seconds while it is in the background.
    passDay("Ada");
    engine::stage().backgrounded().emit(true);
    pilot.clock().setTime(host::getTime() + 86'400);
    engine::stage().backgrounded().emit(false);
    EXPECT_TRUE(entersAgain());
    road.waitFor("libao_ciridl");
    pilot.wait(1);
    road.picture("next_day");
    pilot.tap("libao_ciridl/btnClose");
    pilot.wait(0.5f);
    road.open("Button_libao", "haoli_denglu");
    pilot.wait(0.5f);
    road.picture("second_day");
}

TEST_F(RoadTest, WhoPlaysPastMidnightGetsTheGiftsOfTheNewDay) {
    road.enterAsNewPlayer("Ada");
    const auto open = [&](const char* tab) {
        road.open("Button_libao", "haoli_denglu");
        pilot.tap(tab);
        pilot.wait(1);
    };
    // Today's gift is taken first, so that canGetLoginReward is false and nothing but the new day
    // can turn it on again.
    open("CheckBox_2");
    pilot.tap("btnGetReward");
    road.waitFor("queding");
    EXPECT_FALSE(DailyData->canGetLoginReward());
    pilot.tap("queding");
    pilot.wait(1);
    road.closeWindow();

    // The seconds from the given time to the end of the client's present date. At 23:00:00 that is
    // 3600, and passing five fewer leads to 23:59:55.
    const auto untilMidnight = [](std::int64_t now) {
        return static_cast<int>(endOfDate(ServerTimeData->dateNow()) - now);
    };
    // Server and client may differ by some seconds, so the distance is worked out for each from
    // its own time; both then stand five seconds before the same midnight.
    server->pass(untilMidnight(server->player("Ada").now()) - 5);
    pilot.clock().setTime(host::getTime() + untilMidnight(ServerTimeData->serverNowTimeS()) - 5);
    timePasses();
    // The five seconds left have to pass in the running game, and then the news of the day has to
    // arrive, hence 20 seconds.
    EXPECT_TRUE(pilot.until([] { return DailyData->daysInARow() == 2; }, 20));
    EXPECT_TRUE(DailyData->canGetLoginReward());
    EXPECT_EQ(DailyData->left(dailyChests[0]), 1);
    road.picture("past_midnight");
    open("CheckBox_2");
    road.picture("past_midnight_gifts");
    pilot.tap("btnGetReward");
    EXPECT_TRUE(pilot.until([] { return !DailyData->canGetLoginReward(); }));
    EXPECT_EQ(entries, 1) << "without another login";
}

TEST_F(RoadTest, NoButtonOfTheCityStaysDead) {
    using server::Mischief;
    const std::pair<const char*, void (*)(Mischief&)> cases[] = {
        {"slow", [](Mischief& m) { m.delay = 300; }},
        {"refuses", [](Mischief& m) { m.refuse = 206; }},
        {"breaks off", [](Mischief& m) { m.cut = true; }},
    };
    road.enterAsNewPlayer("Ada");
    // High levels and full stores, so that the orders below fail through the mischief and not
    // through a lack of something.
    server->change("Ada", [](server::Player& ada) {
        ada.mutable_city()->mutable_construction(0)->set_level(9);
        for (auto& resource : *ada.mutable_resource()->mutable_res()) resource.set_base(90'000);
    });
    constexpr int anHour = 3600;
    // Used again after a new entry, which leaves the city without the window and at its first
    // position.
    const auto open = [&] {
        pilot.drag("CityScene", {0, 260});
        road.open("Barrack", "Button_guanbi");
    };
    open();
    for (const auto& [name, misbehave] : cases) {
        SCOPED_TRACE(name);
        server->misbehave(misbehave);
        pilot.tap("anniu2");
        EXPECT_FALSE(pilot.get<engine::Button>("anniu2").enabled()) << "until it is answered";
        // Covers the three outcomes: a refusal brings a box with queding, while a late answer or a
        // broken connection takes anniu2 away.
        road.waitUntil("an answer", [&] { return pilot.sees("queding") || !pilot.sees("anniu2"); });
        // Cleared before the box is answered or the game enters again, so that what follows meets
        // a willing server.
        server->misbehave([](Mischief& mischief) { mischief = {}; });
        if (pilot.sees("queding")) road.agree("refused");
        if (!pilot.sees("Button_guanbi")) {
            EXPECT_TRUE(entersAgain());
            open();
        }

        // Without trouble the same order works, and the client knows the server's numbers.
        server->pass(anHour);
        road.waitFor("anniu2");
        // Read anew in each round, because the level depends on whether the disturbed order
        // counted.
        const int level = CityData->level(Building::Barrack);
        road.open("anniu2", "btnSpeedUp");
        server->pass(anHour);
        road.waitUntil("the next level", [&] { return CityData->level(Building::Barrack) > level; });
        // Taken after the client has seen the new level, so that both sides are compared after the
        // same work. Here construction 2 is the barracks and res 1 the wood.
        const server::Player ada = server->player("Ada");
        EXPECT_EQ(CityData->level(Building::Barrack), ada.city().construction(2).level());
        EXPECT_EQ(ResourceData->value(Resource::Wood), ada.resource().res(1).base());
    }
}

TEST_F(RoadTest, EachMisbehaviourOfTheServerAtTheLogin) {
    using server::Mischief;
    const struct {
        const char* name;
        void (*misbehave)(Mischief&);
        bool enters;
    } cases[] = {
        {"slow", [](Mischief& m) { m.delay = 150; }, true},
        {"in pieces", [](Mischief& m) { m.split = 7; }, true},
        {"unknown messages", [](Mischief& m) { m.noise = true; }, true},
        {"refuses", [](Mischief& m) { m.refuse = 10; }, false},
        {"breaks off", [](Mischief& m) { m.cut = true; }, false},
        {"silent", [](Mischief& m) { m.mute = true; }, false},
    };
    road.enterAsNewPlayer("Ada");
    for (const auto& [name, misbehave, enters] : cases) {
        SCOPED_TRACE(name);
        // Leads from the game back to the login, so each case has to end inside the game; that is
        // why the failed ones log in a second time.
        ConnectServerManager->relogin();
        road.waitFor("TextButton_jinru");
        server->misbehave(misbehave);
        pilot.tap("TextButton_jinru");
        // The result itself is compared: where no entry is expected, the 12 seconds have to pass
        // without one.
        EXPECT_EQ(entersAgain(12), enters);
        // Without this the second try would fail in the same way as the first.
        server->misbehave([](Mischief& mischief) { mischief = {}; });
        if (enters) continue;
        // The player is told, or finds the screen as it was, and simply tries again.
        ASSERT_TRUE(
            pilot.until([&] { return pilot.sees("TextButton_jinru") && !pilot.sees("sceneloading"); }));
        pilot.tap("TextButton_jinru");
        EXPECT_TRUE(entersAgain());
    }
}

TEST_F(RoadTest, WhatTheUpdateBringsIsShown) {
    // One line of a table of texts, key and words parted by a tab. The other file holds 3 << 20 =
    // 3'145'728 letters.
    const std::string text = "KV_ENTRY_GAME\tOff we go!\n", large(3 << 20, 'x');
    ASSERT_TRUE(host::writeFile("packs/1.0.0.1/texts.zip", host::makeZip({{"locales/en/zz.txt", text}})));
    ASSERT_TRUE(host::writeFile("packs/1.0.0.1/more.zip", host::makeZip({{"more.txt", large}})));
    // The packs are in place before the server is stopped, and the game meets its first question
    // without a connection; the download begins after the restart.
    server.stop();
    road.waitFor("2ji_tanchuang_tishi");
    road.picture("no_connection");
    server.start();
    pilot.tap("queding");
    road.waitFor("resourcing");
    road.picture("download");
    road.waitFor("TextButton_jinru");
    // The new words must show at the login of this same run, without starting the game again.
    EXPECT_EQ(View(pilot.get<Widget>("TextButton_jinru")).textOf(""), "Off we go!");
    EXPECT_EQ(View(pilot.get<Widget>("Label_banben")).textOf(""), "1.0.0.1");
}

TEST_F(RoadTest, ABrokenFileCostsNoMoreThanItself) {
    // One text spoils three kinds of files: as a table it has a word in a column of numbers, and
    // it is neither XML nor a PNG.
    for (const char* file :
         {"config/Mooncake.txt", "animation/war/anim_10001.xml", "animation/login/login0.png"})
        ASSERT_TRUE(host::writeFile(file, "INT\r\nId\r\n-\r\nbroken\r\n"));
    // Listens from before the entry, since files are read on the way; the entry must succeed and
    // the log must name each broken file.
    const host::LogCapture log;
    road.enterAsNewPlayer("Ada");
    for (const char* file : {"config/Mooncake.txt", "anim_10001.xml", "login0.png"})
        EXPECT_THAT(log.lines, testing::Contains(testing::HasSubstr(file)));
}

TEST_F(RoadTest, AFailedEntryIsTold) {
    // The broken file is there to be complained about: the line in the log that names it is the
    // moment at which the writer below throws.
    ASSERT_TRUE(host::writeFile("animation/login/anim_title1.xml", "broken"));
    // Acts like a mistake in our own code at that moment.
    const auto writer = host::setLogWriter([](host::LogKind, const std::string& line) {
        if (line.find("anim_title1.xml") != line.npos) throw std::runtime_error("a mistake");
    });
    road.waitFor("2ji_tanchuang_tishi");
    // The former writer comes back before the checks, so that later lines are written as usual.
    host::setLogWriter(writer);
    EXPECT_EQ(View(pilot.get<Widget>("message")).textOf(""), phrase("KV_ENTRY_FAILED"));
    // The loading screen has to be gone as well, or the player would be left with it after the
    // message.
    EXPECT_FALSE(pilot.sees("dengluloading_1"));
}

}  // namespace
}  // namespace korvalt
