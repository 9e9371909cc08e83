/*
 * Plays the army pages from the player's side: the tests change the data in lord, pass it on with
 * tell(), tap through pilot, and compare the screen with picture() and the requests with asked().
 * The cases of Army2WarTest run once for each of allScreens(). They cover the choice of soldiers
 * and generals, the limit on marches, the city's defence and the soldiers of the alliance.
 * WarTargetTest calls sendArmy() directly and compares the text of each request.
 */
#include "game/march/Army2War.h"

#include "base/Config.h"
#include "game/city/TownWindow.h"
#include "game/general/AlehouseWindow.h"
#include "game/march/DispatchGeneralWindow.h"
#include "game/march/UnionSoilderWindow.h"
#include "game/testing/LordTest.h"
#include "protocol/attack.pb.h"
#include "state/BattleData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

const WorldTarget neighbour{.tile = {123, 45}, .uid = "neighbour"};

class Army2WarTest : public OnAllScreens<LordTest> {
protected:
    Army2WarTest() : OnAllScreens("army") {}

    // Posts some archers and riders on the walls.
    void defend() {
        auto& march = *lord.mutable_march()->add_march();
        march.set_id(BattleModel::defenceId);
        march.set_state(pb::SseMarch::Defend);
        // Every place is sent, used or not; an empty one has index 0 and num 0. Here only places 2
        // and 5 hold soldiers.
        for (int place = 1; place <= Formation::places; ++place) {
            auto& troop = *march.add_soilder();
            troop.set_index(place == 2 ? 10003 : place == 5 ? 30002 : 0);
            troop.set_num(place == 2 ? 400 : place == 5 ? 300 : 0);
        }
        // The general leads this march because his marchid names it; setting it to 0 frees him
        // again.
        lord.mutable_general()->mutable_general(5)->set_marchid(BattleModel::defenceId);
        tell();
    }
    // Plays the server's answer about the marching time. The short wait lets the window show it:
    // 1234 seconds become 20:34.
    void answerTime(int seconds) {
        pb::SseMarchCostTime answer;
        answer.set_costtime(seconds);
        server.send(answer);
        pilot.wait(0.1f);
    }
    static std::string textOf(const std::string& label) {
        return DialogManager->find<BaseWindow>()->textOf(label);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, Army2WarTest, allScreens(), screenName);

TEST_P(Army2WarTest, SendsWhomThePlayerChooses) {
    const auto* window = Army2War::create({.place = neighbour});
    ASSERT_TRUE(window);
    // create() looks for an open window before it looks at the target, so even a Tower is refused.
    EXPECT_FALSE(Army2War::create({.kind = WarTarget::Tower})) << "only one army is prepared at a time";
    picture("empty",
            "Attack (123, 45) … Load 0 … Isaura Venn Level 30 Hero Squad bonus 210 star1 1 … Each squad "
            "holds 680, 470 of them by your level Strongest Attack (grey)");
    EXPECT_FALSE(window->getAttackButton()->enabled());
    pilot.tap("Panel_3/Panel_2");
    // A squad holds 680: 470 by the player's level and 210 from the general's squad bonus.
    picture(
        "soldiers",
        "bing_40003 Mangonel 1000 680 (on) bing_30003 Lancer 750 … Bowman 260 minus 100% plus (grey) 680");
    pilot.type("soilderNum", "30");
    pilot.tap("TextButton_queding");
    picture("one", "Load 1170 … bing_40003 Mangonel 30 close");
    const std::string one = window->textOf("Label1");
    pilot.tap("TextButton_zuidazhanli");
    answerTime(1234);
    // The 1000 Mangonels fill one squad of 680, and the remaining 320 go into another.
    picture("full",
            "Attack (123, 45) time 20:34 Load 94.2K … bing_40003 Mangonel 680 close bing_40003 Mangonel 320 "
            "close");
    const std::string full = window->textOf("Label1");
    EXPECT_NE(full, one);
    pilot.tap("TextButton_jingong");
    EXPECT_EQ(asked("SceMarchAttackCity"), 1);
    // The order is out, but the window is still closing. Taking the generals away now would change
    // its labels if it still followed the data.
    lord.mutable_general()->clear_general();
    tell(lord.general());
    EXPECT_EQ(window->textOf("Label1"), full)
        << "while the window closes, it still shows the army that has left";
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<Army2War>());
}

// Which soldiers are left is known only when the last army's order is answered.
TEST_P(Army2WarTest, TheNextArmyWaitsForTheAnswerToTheLast) {
    const auto prepare = [this] {
        Army2War::create({.place = neighbour});
        pilot.wait(0.5f);
    };
    const auto mayFill = [this] { return pilot.get<Widget>("TextButton_zuidazhanli").enabled(); };
    prepare();
    pilot.tap("TextButton_zuidazhanli");
    pilot.tap("TextButton_jingong");
    // Time for the first window to close; until then create() would return null.
    pilot.wait(1);
    prepare();
    picture("awaited", "Your last order is on its way… Strongest (grey) Attack (grey)");
    EXPECT_FALSE(mayFill()) << "it isn't known yet which soldiers are free";
    EXPECT_FALSE(pilot.get<Widget>("Panel_3/Panel_2").enabled());

    // The answer and the new list of marches arrive together. until() then gives the window time
    // to enable its buttons.
    server.send(pb::SseMarchAttackCity());
    lord.mutable_march()->add_march()->set_id(7);
    tell(lord.march());
    ASSERT_TRUE(pilot.until(mayFill));
    pilot.tap("Panel_3/Panel_2");
    EXPECT_TRUE(pilot.sees("soilderNum"));
}

TEST_P(Army2WarTest, LetsAnotherGeneralLead) {
    Army2War::create({.place = neighbour});
    pilot.wait(0.5f);
    pilot.tap("TextButton_zuidazhanli");
    pilot.tap("TextButton_huanjiang");
    picture("generals", "Tobias Rook Level 20 Hero Squad bonus 135 star1 3 0% 0/2 Choose");
    pilot.tap("toggleBtn");
    picture("general",
            "Emmet Harrow Level 10 Hero Squad bonus 35 … Gear power 0 Strength 33 Agility 60 Intelligence 48 "
            "Endurance 33");
    pilot.tap("btnLayoff");
    pilot.wait(0.5f);
    // The squads were filled up to the first general's limit, so a new leader starts with empty
    // ones.
    EXPECT_EQ(textOf("Label1"), "0") << "he may lead fewer soldiers";
    // The first answer tells how long the first general needs, so it doesn't count.
    answerTime(1234);
    // The dots show that the time for the new general is still open, although an answer has
    // arrived.
    EXPECT_THAT(textOf("Label3"), HasSubstr("…"));
    EXPECT_EQ(asked("SceMarchCostTime"), 2);
    // Seventeen seconds outlast the wait for an answer, so the window asks a third time.
    pilot.wait(17);
    EXPECT_EQ(asked("SceMarchCostTime"), 3) << "the answer was lost";
    answerTime(600);
    EXPECT_THAT(textOf("Label3"), HasSubstr("10:00"));
    // The same wait again: once the answer has been taken, no further question goes out.
    pilot.wait(17);
    EXPECT_EQ(asked("SceMarchCostTime"), 3);
}

TEST_P(Army2WarTest, LetsOnlySoManyMarch) {
    // Ids 2 to 11 make ten marches, far above the limit of 4 named below.
    for (int id = 2; id < 12; ++id) {
        auto& march = *lord.mutable_march()->add_march();
        march.set_id(id);
        march.set_state(pb::SseMarch::AttackCityForward);
    }
    tell(lord.march());
    EXPECT_FALSE(Army2War::create({.place = neighbour}));
    picture("all_out", "With VIP 6, you can have 4 out at a time.");
    EXPECT_TRUE(AlertMsg->openBox());
    // The refused create() left no window open, so here only the kind of the target decides.
    EXPECT_TRUE(Army2War::create({.kind = WarTarget::Campaign, .fightPoint = 103}))
        << "a fight of the campaign is no march";
}

TEST_P(Army2WarTest, FetchesAGeneralFromTheTavern) {
    // A copy, because the next line empties the list and general(3) is still needed.
    const auto generals = lord.general();
    lord.mutable_general()->clear_general();
    tell(lord.general());
    Army2War::create({.kind = WarTarget::Tower});
    picture("tavern", "No general is free.");
    pilot.tap("TextButton_zhaomu");
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<AlehouseWindow>());
    pb::SseGeneralUpdate joined;
    *joined.add_general() = generals.general(3);
    server.send(joined);
    // The army window stayed open behind the tavern and takes up the new general without being
    // opened again.
    DialogManager->find<AlehouseWindow>()->close();
    pilot.wait(0.5f);
    pilot.tap("TextButton_zuidazhanli");
    pilot.tap("TextButton_jingong");
    EXPECT_EQ(asked("SceMarchAttackTower"), 1);
}

TEST_P(Army2WarTest, PostsADefence) {
    open<TownWindow>({.tab = 2});
    picture("nobody_defends", "Nobody defends the city. … Withdraw (grey) Strongest (grey) Post (grey)");
    pilot.tap("TextButton_xuanze");
    pilot.wait(0.5f);
    pilot.tap("btnLayoff");
    pilot.wait(0.5f);
    pilot.tap("TextButton_zuidazhanli");
    // This leader's squads hold 470 + 35 = 505, so the 1000 Mangonels split into 505 and 495.
    picture("not_posted",
            "Not posted yet. … bing_40003 Mangonel 505 close bing_40003 Mangonel 495 close … Each squad "
            "holds 505, 470 of them by your level Withdraw (grey) Strongest Post Building");
    EXPECT_EQ(textOf("upPanel/Label"), phrase("KV_DEFEND_PLAN"));
    pilot.tap("TextButton_baocunbianzhi");
    EXPECT_EQ(asked("SceMarchDefend"), 1);
    // Empties place 5 after the order went out. defend() then reports soldiers in places 2 and 5
    // and none in 1, yet the page must keep the player's newer choice: 1 filled, 5 empty.
    pilot.tap("Panel_3/5/Panel_1");  // the player changes the formation again
    server.send(pb::SseMarchDefend());
    defend();
    picture("posted", "Withdraw Strongest Post Building … The defence is posted");
    EXPECT_TRUE(pilot.sees("Panel_3/1/shuliang"));
    EXPECT_FALSE(pilot.sees("Panel_3/5/shuliang"));
}

TEST_P(Army2WarTest, ShowsAndWithdrawsTheDefence) {
    // With nobody idle, the soldiers offered below can only come from the defence itself.
    lord.mutable_soilder()->clear_idle();
    defend();
    open<TownWindow>({.tab = 2});
    picture("defence",
            "They fight for your city … Brother Pell Level 20 … Choose soldiers 1 bing_10003 Crossbowman 400 "
            "close plus Choose soldiers 3 … yuandunqibing Shield Rider 300");
    EXPECT_EQ(textOf("upPanel/Label"), phrase("KV_DEFEND_DESC"));
    EXPECT_EQ(textOf("Panel_3/2/shuliang"), "400");
    // Frees the 400 of place 2; the picker for place 4 must then offer them.
    pilot.tap("Panel_3/2/Panel_1");
    pilot.tap("Panel_3/4/Panel_2");
    pilot.wait(0.5f);
    EXPECT_EQ(textOf("ScrollPanel/shuliang"), "400") << "the soldiers of the defence can be chosen again";
    pilot.tap("Button_fanhui");  // back to the page
    pilot.wait(0.5f);

    pilot.tap("TextButton_chechu");
    agree();
    EXPECT_EQ(asked("SceMarchCallback"), 1);
    // Agreeing only sends the request. The message comes after the server's answer, when the march
    // is gone from the data and the general is free.
    EXPECT_FALSE(AlertMsg->openBox());
    lord.mutable_general()->mutable_general(5)->set_marchid(0);
    lord.mutable_march()->clear_march();
    server.send(pb::SseMarchCallback());
    tell();
    picture("withdrawn", "Nobody defends the city now.");
    EXPECT_TRUE(AlertMsg->openBox());
    EXPECT_TRUE(pilot.sees("TextButton_xuanze"));
}

TEST_P(Army2WarTest, TakesSoldiersOfTheAllianceIntoTheLastPlace) {
    auto& window = open<BaseWindow>(WindowTabs{{"page"}}, "window");
    pilot.wait(0.5f);
    // The page is put into a plain window, so neither TownWindow nor Army2War is needed around it.
    DispatchSoilderWindow page(window.view("page_1"));
    pb::SseUnion alliance;
    alliance.mutable_selfunion()->set_id("7");
    alliance.mutable_selfunion()->set_level(5);
    tell(alliance);
    open<UnionSoilderWindow>([&](int soldier) { page.addAllianceSoldiers(soldier); });
    pb::SseUnionMemberList members;
    // The list must hold the player himself: his 300 are enough for the Onager at 100, but not for
    // the Longbowman at 400.
    members.add_member()->set_uid(Config->uid());
    members.mutable_member(0)->set_totalcontribute(300);
    tell(members);
    picture("alliance",
            "Your contribution 300 … Onager 100 For people who dislike walking. Recruit bing_10002 "
            "Longbowman 400 You haven't contributed enough yet. Recruit (grey)");
    pilot.tap("Button_zhengzhao");
    pilot.wait(0.5f);
    EXPECT_EQ(window.textOf("Panel_3/6/shuliang"), std::to_string(UserData->mostSoldiers()));
}

// The requests themselves need no screen.
class WarTargetTest : public LordTest {};

TEST_F(WarTargetTest, EachTargetHasItsOwnRequest) {
    // Both share the neighbour's tile, so it is res and isBoss that lead to different requests,
    // not the coordinates.
    const WorldTarget point{.tile = neighbour.tile, .res = 1005},
        giant{.tile = neighbour.tile, .isBoss = true};
    // Six places in order: the 50 soldiers put into place 4 come after three empty ones, and two
    // more follow.
    const std::string empty = " soilder { index: 0 num: 0 }", troop = " soilder { index: 10001 num: 50 }",
                      army = "general: 7" + empty + empty + empty + troop + empty + empty,
                      tile = "x: 123 y: 45 ";
    const struct {
        WarTarget target;
        std::string request;
    } cases[] = {
        {{.place = neighbour},
         "SceMarchAttackCity: uid: \"neighbour\" " + tile + army + " useForceAttack: false"},
        {{.place = neighbour, .force = true},
         "SceMarchAttackCity: uid: \"neighbour\" " + tile + army + " useForceAttack: true"},
        {{.place = neighbour, .help = true}, "SceMarchHelpDefend: uid: \"neighbour\" " + tile + army},
        {{.place = point}, "SceMarchAttackRes: " + tile + army},
        {{.place = giant}, "SceMarchAttackWorldBoss: " + tile + army},
        {{.kind = WarTarget::Campaign, .fightPoint = 103}, "SceDramaAttack: fightPointId: 103 " + army},
        {{.kind = WarTarget::Tower}, "SceMarchAttackTower: " + army},
        {{.kind = WarTarget::Arena, .rival = "r", .revenge = 4},
         "SceArenaAttack: targetuid: \"r\" " + army + " revengeId: 4"},
        {{.kind = WarTarget::Halloween, .fightPoint = 10001},
         "SceActivityHalloweenAttack: fightPointId: 10001 " + army},
    };
    Formation formation;
    formation.put(4, {10001, 50});
    for (const auto& [target, request] : cases) {
        EXPECT_TRUE(sendArmy(target, 7, formation));
        EXPECT_EQ(server.heard.back() + ": " + server.said, request);
        EXPECT_FALSE(sendArmy(target, 7, formation)) << "the first one is still on its way to the server";
        // An unanswered request holds back the next army until this time is over. Without the
        // wait, the second case, which sends the same kind of request as the first, would be
        // refused.
        pilot.wait(16);
        server.send(pb::SseHeartBeat());  // but no answer
    }
}

}  // namespace
}  // namespace korvalt
