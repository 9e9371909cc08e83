/*
 * Checks the main screen with its scenes, queues, chat preview and notices through the eyes of a
 * player. Each test begins after a login, sends messages as the server would, then taps widgets
 * and reads their texts. Several tests depend on exact times, such as the second between two
 * changes of the chat or the five seconds for the map, so their waits can't be changed freely. The
 * tests of MainScreenLooks compare pictures on all screen sizes.
 */
#include "game/main/MainScreen.h"

#include "base/Language.h"
#include "engine/Label.h"
#include "game/main/Notices.h"
#include "game/testing/GameTest.h"
#include "protocol/army.pb.h"
#include "protocol/chat.pb.h"
#include "protocol/city.pb.h"
#include "protocol/march.pb.h"
#include "protocol/player.pb.h"
#include "protocol/technology.pb.h"
#include "ui/AlertMsg.h"
#include "ui/Guide.h"
#include "ui/Layers.h"
#include "ui/Scenes.h"

namespace korvalt {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::EndsWith;

class MainScreenTest : public GameTest {
protected:
    explicit MainScreenTest(engine::StageSettings settings = {}) : GameTest(settings) { enter(); }

    // The levels of the castle and of all other buildings, and further fields of the message, such as work in
    // progress.
    void tellCity(int castle, int others, const std::string& more = "buildNum: 2") {
        // Nine buildings are sent, each with its type as its id, and type 1 is the castle. So
        // tellCity(5, 1) gives a castle of level 5 and eight buildings of level 1.
        std::string city = more;
        for (int type = 1; type <= 9; ++type)
            city += " construction { id: " + std::to_string(type) + " type: " + std::to_string(type) +
                    " level: " + std::to_string(type == 1 ? castle : others) + " }";
        tell<pb::SseCity>(city);
    }
};

// An empty scene.
struct Blank : Widget {};

TEST_F(MainScreenTest, OneSceneLeadsToTheNext) {
    Ui->addScene<Blank>(SceneKind::World);
    Ui->addScene<Blank>(SceneKind::Resource);
    const auto shows = [this](SceneKind scene, const char* leadsTo) {
        // The label names the scene to which the button leads, not the one that is shown. The
        // single child proves that the former scene was removed.
        EXPECT_EQ(Config->scene, scene);
        EXPECT_EQ(View(Ui->getSceneButton()).textOf("Label"), phrase(leadsTo));
        EXPECT_EQ((*Layers)[Layer::Bottom].children().size(), 1u);
    };
    const auto isFree = [this] {
        // A tenth of a second is longer than the 50 milliseconds for which the button waits
        // between the cities.
        pilot.wait(0.1f);
        return Ui->getSceneButton().touchable();
    };
    int told = 0;
    const Subscription guide = Config->dispather.watch(guideMoment, [&](GuideMoment) { ++told; });
    shows(SceneKind::City, "KV_OUT_CITY");

    tell<pb::SseUserData>("level: 2");
    EXPECT_TRUE(isFree());
    pilot.tap("Button_qiehuan");
    shows(SceneKind::Resource, "KV_IN_CITY");
    EXPECT_TRUE(isFree());
    pilot.tap("Button_qiehuan");
    shows(SceneKind::City, "KV_OUT_CITY");
    EXPECT_TRUE(pilot.sees("message")) << "the world opens later";
    pilot.wait(5);
    Ui->toResource();
    Ui->toWorld();
    EXPECT_FALSE(pilot.sees("message")) << "this is told only once";
    pilot.tap("plate");
    EXPECT_TRUE(pilot.sees("message")) << "and whenever he asks";

    tell<pb::SseUserData>("level: 3");
    Ui->toWorld();
    shows(SceneKind::World, "KV_IN_CITY");
    EXPECT_FALSE(isFree()) << "the map isn't drawn yet";
    Config->dispather.send(battleFieldFinish);
    EXPECT_TRUE(isFree());
    Ui->toWorld();
    pilot.wait(4.8f);
    // Here 4.8 + 0.1 = 4.9 seconds have passed, and the next call completes the 5 after which the
    // button is freed without an answer.
    EXPECT_FALSE(isFree());
    EXPECT_TRUE(isFree()) << "though the answer is lost";
    // Two taps on the scene button, toResource() once and toWorld() three times make 6. Going to
    // the scene where the player already is counts too, but the tap on the plate doesn't. Nor does
    // toCity() below, since it calls change() directly.
    EXPECT_EQ(told, 6);
    Ui->toCity();
    shows(SceneKind::City, "KV_OUT_CITY");
    EXPECT_EQ(told, 6) << "the guide did this itself";
}

TEST_F(MainScreenTest, EveryButtonAnswers) {
    tellCity(25, 24);
    for (const char* button :
         {"Button_ziyuan", "Button_chengshi", "Button_chongzhi", "energy", "btnPlayerInfo", "Button_buff",
          "Button_keji", "Button_xunlian", "Button_qianghua", "Button_jianzhu", "Button_liaotian",
          "Button_renwu", "Button_zhengzhan", "Button_jiangling", "Button_daoju", "Button_youjian",
          "Button_lianmeng"}) {
        pilot.wait(1);
        pilot.tap(button);
        pilot.wait(0.1f);
        // A button may answer with a window or just with a message. All windows are closed
        // afterwards, so that none covers the next button.
        EXPECT_TRUE(pilot.sees("message") || DialogManager->topDialog()) << button;
        DialogManager->closeAll(true);
    }
}

TEST_F(MainScreenTest, OneMoreBuilderCostsGemsOrAHigherVipLevel) {
    const auto offered = [this](int vip, int builders) {
        // The message carries a level one higher than the VIP level meant. An empty result means
        // that no further builder is offered.
        tell<pb::SseVip>("level: " + std::to_string(vip + 1));
        tellCity(5, 1, "buildNum: " + std::to_string(builders));
        DialogManager->closeAll(true);
        pilot.wait(1.2f);
        if (!pilot.sees("Button_jianzhu_duilie")) return std::string();
        pilot.tap("Button_jianzhu_duilie");
        pilot.wait(0.5f);
        return pilot.get<engine::Label>("message").text();
    };
    const auto answer = [this] {
        pilot.tap(AlertMsg->getConfirm());
        pilot.wait(0.5f);
        return server.heard.back();
    };
    tell<pb::SseUserData>("gem: 50");
    // The third builder costs 50 gems. The fourth needs VIP level 2, and once the player has that,
    // it costs 100.
    EXPECT_EQ(offered(0, 2), phrase("KV_VIP_BUY_BUILD_COUNT_GEM", 50, 3));
    EXPECT_EQ(answer(), "SceCityUnlockBuildNum");
    // This entry stands in for what was heard before. If it is still the last one after the
    // answer, no request has been sent.
    server.heard = {"nothing"};
    EXPECT_EQ(offered(0, 3), phrase("KV_VIP_BUY_BUILD_COUNT", 2, 4));
    EXPECT_EQ(answer(), "nothing") << "it asks nothing, but the shop opens";
    EXPECT_EQ(offered(2, 3), phrase("KV_VIP_BUY_BUILD_COUNT_GEM", 100, 4));
    EXPECT_EQ(offered(14, 7), "") << "there are no more builders to buy";
}

TEST_F(MainScreenTest, QueuesFoldUpAndComeWithTheirBuildings) {
    const auto heights = [this] {
        pilot.wait(1);
        std::vector<float> heights;
        for (const char* button : {"Button_buff", "Button_keji", "Button_xunlian", "Button_qianghua",
                                   "Button_jianzhu", "Button_jianzhu_duilie"})
            if (auto& entry = pilot.get<Widget>(button); entry.visible())
                heights.push_back(entry.position().y);
        return heights;
    };
    const auto count = [this](const char* button) {
        return View(pilot.get<Widget>(button)).textOf("textField");
    };
    tellCity(1, 0);
    // Entries stand 73 apart without gaps, so one that becomes visible moves those below it down
    // by a step.
    EXPECT_THAT(heights(), ElementsAre(452, 379, 306, 233));
    tellCity(25, 1, "buildNum: 7 action { id: 6 time: 2000000000 }");
    EXPECT_THAT(heights(), ElementsAre(452, 379, 306, 233, 160));
    // One building is under way and there are 7 builders. In the same way, work without a running
    // time is not counted in the lines below.
    EXPECT_EQ(count("Button_jianzhu"), "1/7");
    tell<pb::SseTechnology>("action { type: 2 time: 2000000000 } action { type: 3 time: 0 }");
    EXPECT_EQ(count("Button_keji"), "1/1") << "the second waits";
    tell<pb::SseSoilder>(
        "barrack2 { call { id: 1 time: 2000000000 } call { id: 2 } } upgrade { id: 1 time: 2000000000 }");
    EXPECT_EQ(count("Button_xunlian"), "1/2");
    EXPECT_EQ(count("Button_qianghua"), "1/1");

    // The second and third tap come while the queues may still be moving. An odd number of taps
    // has to leave them folded, with all buttons at one height.
    pilot.tap("Button_xiala");
    pilot.wait(0.1f);
    pilot.tap("Button_xiala");
    pilot.tap("Button_xiala");
    EXPECT_THAT(heights(), Each(560));
    EXPECT_THROW(pilot.tap("Button_buff"), std::exception) << "nothing is left to press";
    // All bars are made anew here, and showBars() hands the folded state on to the new ones.
    LanguageManager->changeLang("zh-CN");
    EXPECT_THAT(heights(), Each(560)) << "they stay folded when the language changes";
}

TEST_F(MainScreenTest, TheChatShowsTheNewest) {
    const auto shown = [this] {
        std::string shown;
        for (const char* row : {"older", "newer", "alone"})
            if (pilot.sees(std::string("chatText/") + row)) {
                const View line = pilot.get<Widget>(std::string("chatText/") + row);
                shown += line.textOf("sender") + ": " + line.textOf("text") + "\n";
            }
        return shown;
    };
    EXPECT_EQ(shown(), ": " + phrase("KV_SYS_TIP") + "\n");
    const std::string twoRows = "This is a line that nobody could ever squeeze into a single row of it";
    Ui->showChat({.name = "Ann", .text = twoRows});
    pilot.wait(1.1f);
    EXPECT_EQ(shown(), "World · Ann: " + twoRows + "\n");
    Ui->showChat({.name = "Bob", .text = "Hi"});
    pilot.wait(1.1f);
    // Both lines are stored, but Ann's doesn't fit into one row, so only the newest is shown.
    EXPECT_EQ(shown(), "World · Bob: Hi\n");
    for (int i = 0; i < 4; ++i) {
        Ui->showChat({.name = "Cid", .text = std::to_string(i)});
        pilot.wait(0.4f);
    }
    EXPECT_EQ(shown(), "World · Cid: 1\nWorld · Cid: 2\n") << "the next line has come already, but waits";
    pilot.wait(1);
    Ui->showChat({.name = "Dan", .text = twoRows + twoRows + twoRows});
    pilot.wait(1.1f);
    EXPECT_THAT(shown(), EndsWith("…\n"));
    tell<pb::SseChat>("type: 2 uid: '7' name: 'Eve' text: 'Hello'");
    pilot.wait(1.1f);
    EXPECT_EQ(shown(), "Alliance · Eve: Hello\n");
    ChatModel->say(ChatChannel::Private, "Psst", {.uid = "7", .name = "Eve"});
    pilot.wait(1.1f);
    EXPECT_THAT(shown(), EndsWith("Psst\n"));
    // The server refuses the line, and forget() takes it out without waiting for the timer. Eve's
    // line is still stored and stands alone again.
    tell<pb::SseChatPrivate>("result: 200");
    EXPECT_EQ(shown(), "Alliance · Eve: Hello\n") << "the lost line was never said";
    LanguageManager->changeLang("zh-CN");
    // The new panel is written at once, and the name of the channel is looked up anew, while the
    // player's words stay as they were.
    EXPECT_EQ(shown(), "联盟 · Eve: Hello\n");
    Ui->restoreOriginal();
    EXPECT_EQ(shown(), ": " + phrase("KV_SYS_TIP") + "\n");
}

TEST_F(MainScreenTest, NoticesRollOneAfterTheOther) {
    const auto rolling = [this] {
        return pilot.sees("Label_gonggao") ? pilot.get<engine::Label>("Label_gonggao").text() : "";
    };
    tell<pb::SseUserData>("level: 2");
    tell<pb::SseSystemNotification>("announce: 'Not for beginners'");
    // Level 2 is too low for notices. This one is not kept for later either: at level 3 the next
    // notice is the first to roll.
    EXPECT_EQ(rolling(), "");
    tell<pb::SseUserData>("level: 3");
    tell<pb::SseSystemNotification>("announce: 'a notice of 30 letters at most'");
    tell<pb::SseSystemNotification>(
        "type: 5 notificationText { dickey: 'KV_VIP_BUY_BUILD_COUNT' param { text: '1' } param { text: '2' } "
        "}");
    tell<pb::SseSystemNotification>("");
    // The first notice, of exactly 30 characters, is still there after 7.6 seconds and has made
    // way for the second at 7.8.
    pilot.wait(7.6f);
    EXPECT_EQ(rolling(), "a notice of 30 letters at most");
    pilot.wait(0.2f);
    EXPECT_EQ(rolling(), phrase("KV_VIP_BUY_BUILD_COUNT", 1, 2));
    enter();
    pilot.wait(2);
    EXPECT_EQ(rolling(), phrase("KV_VIP_BUY_BUILD_COUNT", 1, 2))
        << "a new connection doesn't stop the notice";
    EXPECT_TRUE(pilot.until([&] { return !pilot.sees("paomadeng"); }, 20));
}

TEST_F(MainScreenTest, ComesAnewWithEachLogin) {
    // Each round folds the queues, turns the menu's page and fills the chat, and then logs in
    // again. The second round also changes the language, and the third leaves the screen
    // altogether. The city message between the logins must neither fail nor bring back a screen
    // that was removed.
    for (int i = 0; i < 3; ++i) {
        tellCity(25, 24);
        tell<pb::SseSystemNotification>("announce: 'Hear, hear!'");
        Ui->showChat({.name = "Ann", .text = "Hi"});
        pilot.tap("Button_xiala");
        pilot.tap("Button_fanye");
        if (i == 1) LanguageManager->changeLang("zh-CN");
        if (i == 2) Ui->leave();
        modules.restoreOriginal();
        tellCity(1, 0);
        pilot.wait(2);
        EXPECT_EQ(pilot.sees("zhuUI_neicheng"), i < 2);
        enter();
        pilot.wait(0.1f);
        EXPECT_EQ(Config->scene, SceneKind::City);
        EXPECT_TRUE(pilot.sees("Button_buff"));
    }
}

TEST_F(MainScreenTest, RestsWhileNothingChanges) {
    // With an empty scene only the bars could still ask for new frames. The first wait lets
    // movements from the login end, and after it the number of frames has to stand still.
    Ui->addScene<Blank>(SceneKind::City);
    Ui->toCity();
    pilot.wait(3);
    const int before = engine::stage().frames();
    pilot.wait(2);
    EXPECT_EQ(engine::stage().frames(), before);
}

// Pictures of what players see, to look at: build/pictures/main_*.png.
class MainScreenLooks : public OnAllScreens<MainScreenTest> {
protected:
    MainScreenLooks() : OnAllScreens("main") {}
};

TEST_P(MainScreenLooks, OfANewPlayer) {
    tell<pb::SseUserData>("name: 'Ada' level: 1 title: 1 gem: 50");
    tell<pb::SseEnergy>("energy: 12");
    tell<pb::SseResource>(
        "res { type: FOOD base: 5000 full: 10000 } res { type: WOOD base: 5000 full: 10000 }");
    tellCity(1, 0);
    // Energy of 12 out of 20 fills 60% of the bar. The place is shown as (?, ?), since no message
    // has told it.
    picture("new",
            "level 1 Castle locked Academy locked Forge Barracks … 50 add energy 60% 12/20 add Ada (?, ?) … "
            "VIP 0 … Fields");
    pilot.tap("Button_qiehuan");
    // At level 1 the outer city leads back to the inner one, so the button says City and not
    // World.
    picture("fields", "Settings City");
    pilot.tap("Button_renwu");
    picture("later");
}

TEST_P(MainScreenLooks, OfARichAndBusyPlayer) {
    tell<pb::SseUserData>("name: 'Wilhelmina of W' level: 87 title: 12 gem: 1234567 power: 98765432");
    tell<pb::SseEnergy>("energy: 125");
    tell<pb::SseVip>("level: 12");
    tell<pb::SseMarch>("x: 288 y: 199");
    tell<pb::SseResource>(
        "res { type: FOOD base: 128777777 full: 900000000 } res { type: WOOD base: 6500000 full: 10000000 }"
        "res { type: STONE base: 9990000 full: 10000000 } res { type: IRON base: 185300 full: 10000000 }"
        "res { type: GOLD base: 76400 full: 10000000 }");
    tell<pb::SseTechnology>("action { type: 2 time: 2000000000 }");
    tell<pb::SseSoilder>("barrack1 { call { id: 1 time: 2000000000 } } upgrade { id: 1 time: 2000000000 }");
    tellCity(25, 24,
             "buildNum: 5 action { id: 2 time: 2000000000 } action { id: 6 time: 2000000000 } action { id: 7 "
             "time: 2000000000 } action { id: 8 time: 2000000000 }");
    Ui->showChat({.name = "Rowan", .text = "The north gate needs two marches tonight."});
    Ui->showChat({.name = "Mirel", .text = "谢谢大家的援助！"});
    std::string mails;
    for (int id = 1; id <= 128; ++id) mails += "mail { type: Text id: " + std::to_string(id) + " }";
    tell<pb::SseMail>(mails);
    EXPECT_EQ(pilot.get<engine::Label>("mailCount").text(), "128");
    // Numbers are cut to three digits, not rounded: 128777777 becomes 128M and 98765432 becomes
    // 98.7M. Energy may exceed its limit, but the bar ends at 100%. Four buildings under way with
    // 5 builders give 4/5.
    picture("rich",
            "food_small 128M wood_small 6.5M stone_small 9.99M iron_small 185K gold_small 76.4K "
            "Button_chengshi 98.7M 1.23M add energy 100% 125/20 add Wilhelmina of W (288, 199) level "
            "yuandunqishi portrait_rim level 87 juewei1_12 Button_vip VIP 11 … 1/1 1/2 1/1 4/5 … Mail 128");

    tell<pb::SseSystemNotification>(
        "announce: 'Lord Aldous has slain the Iron Giant and wins the Crown of the North!'");
    pilot.wait(3);
    pilot.tap("Button_fanye");
    pilot.tap("Button_xiala");
    Ui->showChat(
        {.name = "Rowan",
         .text = "The north gate needs two more marches tonight, and the bridge another three, or we lose "
                 "both of them before the sun rises. Who can help?"});
    // The long line is stored but its timer is still running, so the earlier lines are in this
    // picture. The change of language below writes the preview at once, and the long line then
    // stands alone.
    picture("notice", "World · Mirel 谢谢大家的援助！ … Lord Aldous has slain the Iron Giant");
    LanguageManager->changeLang("zh-CN");
    picture("chinese");
}

INSTANTIATE_TEST_SUITE_P(Screens, MainScreenLooks, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
