/*
 * Tests the windows about marching armies by feeding them server messages and looking at what they
 * show and which requests they send. The fixture builds marches whose times are relative to the
 * server's clock, so that percentages and countdowns can be foretold. Tests with a screen
 * parameter compare whole pictures, and those of MarchRules follow single rules through taps,
 * answers and waiting. A test usually tells the data first, then opens a window, and later tells
 * more to see the open window follow.
 */
#include "game/march/Army2War.h"
#include "game/march/WarInfoWindow.h"

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/GameData.h"
#include "game/testing/LordTest.h"
#include "state/CollectData.h"
#include "state/GeneralData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using States = pb::SseMarch;
using testing::HasSubstr;

constexpr int farm = 1005;  // a row of "Resource"

// A lord with armies everywhere, and others on their way to him.
class MarchWindowsTest : public OnAllScreens<LordTest> {
protected:
    // The default argument is evaluated only if the caller gives no screen. That matters for
    // MarchRules, whose tests have no parameter that GetParam could return.
    explicit MarchWindowsTest(engine::StageSettings screen = GetParam()) : OnAllScreens("march", screen) {}

    std::int64_t now() const { return ServerTimeData->serverNowTimeS(); }

    // Works for the player's marches and for incoming ones, since both messages have the same
    // fields for general and troops. The general must exist, as at() throws otherwise.
    template <class AnyMarch>
    void lead(AnyMarch& march, size_t general) {
        const General leader = GeneralData->all().at(general);
        march.set_generaltypeid(leader.typeId);
        march.set_generalnameid(leader.nameId);
        march.set_generallevel(leader.level);
        march.set_generalslevel(leader.stars);
        for (const WornEquipment& worn : leader.worn) {
            auto& item = *march.mutable_general()->add_equipment();
            item.set_index(worn.place);
            item.set_cfgid(worn.item.kind);
            item.set_level(worn.item.level);
        }
        // The second place is empty on purpose: kind 0 with number 0 has to appear as "Nobody"
        // between the other troops.
        for (const auto& [soldier, number] : {std::pair(10002, 400), {0, 0}, {30001, 90}, {40003, 1250}}) {
            auto& troop = *march.add_soilder();
            troop.set_index(soldier);
            troop.set_num(number);
        }
    }
    // The army set out some seconds ago and arrives after some more; a negative rest means that it
    // has arrived already. With 60 and 254, it has done 60 of 314 seconds, which the windows show
    // as 19% and 04:14. The id also picks the general, so it must be a valid index among the
    // player's generals.
    March march(int id, States::State state, int begun, int left) {
        March march;
        march.set_id(id);
        march.set_state(state);
        march.set_start(static_cast<int>(now()) - begun);
        march.set_reach(static_cast<int>(now()) + left);
        march.set_x(120);
        march.set_y(37);
        lead(march, static_cast<size_t>(id));
        return march;
    }

    // Sends one army of each kind.
    void sendArmies() {
        pb::SseMarch marches;
        // Returns the copy inside the message, so that fields set afterwards, such as the target,
        // are sent too.
        const auto add = [&](const March& march) -> March& { return *marches.add_march() = march; };
        March& raid = add(march(2, States::AttackCityForward, 60, 254));
        raid.set_targetname("Ravenmoor");
        raid.set_targetlevel(14);
        add(march(3, States::AttackResourceDig, 2000, 7000)).set_targetres(farm);
        // This army was finished five seconds ago, which gives the list a row that has gathered
        // all.
        add(march(4, States::AttackResourceDig, 2000, -5)).set_targetres(farm);
        // For the world's boss, the target is a row of its own table, not a resource point. The
        // way home takes 80 seconds, of which 60 are over: 75%.
        add(march(5, States::AttackWorldBossBack, 60, 20)).set_targetres(2);
        tell(marches);
    }
    // The first comes to the city, the second to the player's army at (120, 37), and the third is
    // an ally who comes to help. So the window of enemies counts two and the page of help one.
    // Their uids tell them apart, since they share one march id.
    void comeEnemies() {
        pb::SseMarchIncome income;
        for (int i = 0; i < 3; ++i) {
            IncomingMarch& enemy = *income.add_marchincome();
            lead(enemy, static_cast<size_t>(2 * i));
            enemy.set_uid(std::to_string(i));
            enemy.set_marchid("2");
            enemy.set_name(i == 0 ? "Ravenmoor" : i == 1 ? "Wolfgang the Bold" : "Ann");
            enemy.set_level(35 - 10 * i);
            enemy.set_start(1000);
            // They arrive 1000 seconds apart. The ally, the last one, still has 2050 seconds to
            // go, shown as 34:10.
            enemy.set_reach(static_cast<int>(now()) + 50 + 1000 * i);
            enemy.set_x(200);
            enemy.set_y(30 + i);
            enemy.set_tx(i == 1 ? 120 : Config->mx);
            enemy.set_ty(i == 1 ? 37 : Config->my);
            // The soldiers of the second enemy are known from the start, so that one picture has
            // both a row to scout and a row already scouted.
            enemy.set_detected(knows_ || i == 1);
            if (i == 2) enemy.set_state(States::HelpDefendForward);
        }
        tell(income);
    }

    bool knows_ = false;  // whether the player knows which soldiers are coming
};

INSTANTIATE_TEST_SUITE_P(Screens, MarchWindowsTest, allScreens(), screenName);

TEST_P(MarchWindowsTest, ShowsAnArmy) {
    WarInfoWindow::show(march(2, States::AttackCityForward, 60, 254));
    picture("card",
            "time 04:14 yingxiong_1 pinzhis Garran Oakhart Level 10 … bing_10002 Longbowman 400 "
            "xunzejundui_wu Nobody bing_30001 Scout Rider 90");

    IncomingMarch coming;
    lead(coming, 0);
    // Kind 0 with a number above 0 means soldiers whose kind is not known. The card must still say
    // how many they are, unlike an empty place with number 0.
    coming.mutable_soilder(0)->set_index(0);
    WarInfoWindow::show(coming);
    picture("card_unknown", "zb_10001 +3 zb_10002 +6 zb_10003 +9 … Unknown 400");
    const auto& window = *DialogManager->find<WarInfoWindow>();
    EXPECT_EQ(window.textOf("bing_1/mingcheng"), phrase("KV_ARMY_UNKNOWN"));
    EXPECT_EQ(window.textOf("bing_1/Label_shuliang"), "400");
    EXPECT_EQ(window.textOf("time"), "00:00") << "it has arrived";
}

TEST_P(MarchWindowsTest, ShowsTheArmiesThatAreOut) {
    sendArmies();
    auto& window = static_cast<BaseWindow&>(*openWindow("OperationsWindow"));
    picture("armies",
            "Marches: 4 of 3 yingxiong_1 Ravenmoor (Level 14) On its way to (120, 37) 19% 04:14 info Call "
            "back Speed up gem_small 17 tiejiang Farm (Level 5) Gathers at (120, 37) 22% 01:56:40 … Has "
            "gathered all … The Stone Giant (Level 40) On its way home from (120, 37) 75% 00:20 info Call "
            "back (grey) Speed up gem_small 2 … 1 Marches (on)");
    EXPECT_EQ(window.tab(), 1);
    window.changeTabWithIndex(2);
    picture("defence");
    window.changeTabWithIndex(3);
    picture("wounded", "Bowman Wounded: 12 Heal gold_small 96 … 1 Marches Defence 4 Heal (on)");
    window.changeTabWithIndex(1);
    // An empty list replaces the former one, and the open window must follow without being opened
    // again.
    tell(pb::SseMarch());
    picture("armies_none", "Marches: 0 of 3 No army is out");
}

TEST_P(MarchWindowsTest, ShowsWhoComes) {
    comeEnemies();
    openWindow("OperationsInComeWindow");
    picture("enemies",
            "On their way to you: 2 yingxiong_3 ssdi … Ravenmoor (Level 35) Comes from (200, 30) … 00:50 "
            "info Scout them gem_small 70 yingxiong_1 Wolfgang the Bold (Level 25) Attacks your army at "
            "(120, 37) … You know all of their soldiers.");
    tell(pb::SseMarchIncome());
    picture("enemies_none", "No enemy is on his way");
}

TEST_P(MarchWindowsTest, ShowsWhatIsMarked) {
    // Dividing whole numbers gives each point its own place: 1005 / 50 is 20 and 2010 / 50 is 40,
    // as the picture expects.
    for (const int point : {farm, 2010, 5015})
        CollectData->add({.tile = {point / 50, 37},
                          .level = DBCManager->get("Resource", point).integer("Level"),
                          .res = point});
    CollectData->add({.tile = {12, 299}, .uid = "7", .name = "Ravenmoor", .level = 14});
    CollectData->add({.tile = {13, 1}, .uid = "8", .name = "Wolfgang the Bold", .level = 66});
    // Marks the first city as gone. Its row stays in the list but can no longer be travelled to.
    CollectData->gray("7");
    auto& window = static_cast<BaseWindow&>(*openWindow("CollectWindow"));
    picture("marks", "food Farm (Level 5) (20, 37) … wood Sawmill (Level 10) (40, 37)");
    window.changeTabWithIndex(2);
    picture("marks_cities",
            "juewei1_3 Ravenmoor (Level 14) Has moved away close Go there (grey) … Wolfgang the Bold (Level "
            "66) (13, 1)");
}

// Help by allies is normally switched off.
struct HelpTest : MarchWindowsTest {
    // The switch has to be on before a window is built, since OperationsWindow chooses its tabs in
    // its constructor. It is global, so the destructor turns it off again for the tests that
    // follow.
    HelpTest() { ModuleEnabled::HELPDEFENDSE = true; }
    ~HelpTest() { ModuleEnabled::HELPDEFENDSE = false; }

    // Two allies stand in the player's city, and his own army in that of the first.
    void tellHelp() {
        pb::SseMarchHelpDefendLoad help;
        for (int id = 2; id <= 3; ++id) {
            // The ids 2 and 3 give different rests: 60 of 260 seconds make 23% with 03:20 left,
            // and 60 of 360 make 17% with 05:00 left.
            March& ally = *help.add_unionhelpmarch() = march(id, States::HelpDefendForward, 60, 100 * id);
            ally.set_srcuid(std::to_string(id));
            ally.set_srcname(id == 2 ? "Ravenmoor" : "Ann");
            ally.set_srclevel(7 * id);
            ally.set_srcx(id);
        }
        // Arrived five seconds ago, so the window shows it at 100% and on guard.
        March& own = *help.add_selfhelpmarch() = march(4, States::HelpDefend, 60, -5);
        own.set_targetname("Ravenmoor");
        own.set_targetlevel(14);
        tell(help);
        // The same army is told among the player's marches as well, so that both lists agree about
        // it.
        pb::SseMarch marches;
        *marches.add_march() = own;
        tell(marches);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, HelpTest, allScreens(), screenName);

TEST_P(HelpTest, ShowsWhoHelpsWhom) {
    comeEnemies();
    const auto& armies = static_cast<BaseWindow&>(*openWindow("OperationsWindow"));
    picture("help_coming",
            "On their way: 1 of 5 qishi Ann (Level 15) Comes to help from (200, 32) … 34:10 info Speed up "
            "gem_small 137 … 1 Allies (on)");
    EXPECT_EQ(armies.tab(), 4) << "the page of help opens first, since somebody is coming";
    // The tap on the button only brings up the question about the price; the order goes out once
    // "queding" is tapped.
    pilot.tap("speedUpBtn");
    pilot.wait(0.5f);
    pilot.tap("queding");
    EXPECT_EQ(asked("SceMarchHelpDefendSpeed"), 1);

    auto& help = static_cast<BaseWindow&>(*openWindow("HelpDefenseWindow"));
    EXPECT_EQ(asked("SceMarchHelpDefendLoad"), 1);
    tellHelp();
    picture("helpers",
            "1 Ravenmoor (Level 14) (2, 0) 23% 03:20 info Go there Fight first (grey) … 2 Ann (Level 21) (3, "
            "0) 17% 05:00 info Go there Fight first (grey)");
    EXPECT_FALSE(pilot.get<Widget>("orientBtn").enabled()) << "this ally is the first already";
    const auto& list = dynamic_cast<ListPanel&>(*help.get("ScrollView_xunlian").children().back());
    pilot.wait(15);
    server.send(pb::SseHeartBeat());  // but not the answer to the last order
    // Takes the button from the second row, because a search by name alone finds that of the first
    // ally, which is disabled.
    pilot.tap(list.row(2).find("orientBtn"));
    EXPECT_EQ(asked("SceMarchHelpDefendSort"), 1);
    help.changeTabWithIndex(2);
    picture("helped", "Ravenmoor (Level 14) (120, 37) 100% On guard");
    pilot.tap("orientBtn");
    pilot.wait(0.5f);
    pilot.tap("queding");
    EXPECT_EQ(asked("SceMarchHelpDefendCallBack"), 1);
}

// Rules that don't depend on the screen. They run once with default settings, so the base gets
// these explicitly instead of a test parameter.
struct MarchRules : MarchWindowsTest {
    MarchRules() : MarchWindowsTest({}) {}

    // Confirms the question that is open. The wait gives the dialog time to appear before the tap.
    void agree() {
        pilot.wait(0.5f);
        pilot.tap("queding");
    }
};

TEST_F(MarchRules, TellsWhatAnArmyHasGathered) {
    March digs = march(2, States::AttackResourceDig, 900, 60);
    digs.set_targetres(farm);
    const double speed = DBCManager->get("Resource", farm).number("Speed");
    // Shows the march anew at each call, so that the text follows the changes made to digs in
    // between.
    const auto gathered = [&] {
        WarInfoWindow::show(digs);
        return DialogManager->find<WarInfoWindow>()->textOf("battleInfoTxt");
    };
    // The army set out 900 seconds ago and still has 60 to go, so only the 900 count.
    EXPECT_THAT(gathered(), HasSubstr(shortNumber(std::floor(900 * speed))));
    auto& worn = *digs.mutable_general()->add_equipment();
    worn.set_index(1);
    worn.set_cfgid(40009);  // each level lets the troops gather faster by 0.5%
    worn.set_level(20);
    // Level 20 times 0.5% is 10% more, so 900 seconds yield as much as 990 without the equipment.
    EXPECT_THAT(gathered(), HasSubstr(shortNumber(std::floor(990 * speed))));
    // Now the work ended 100 seconds after its start. Only these count, with the same 10% on top:
    // 110.
    digs.set_reach(digs.start() + 100);
    EXPECT_THAT(gathered(), HasSubstr(shortNumber(std::floor(110 * speed)))) << "done long ago";
    // Three of the four places go and a single soldier stays in the first, so what he can carry
    // limits the amount.
    digs.mutable_soilder()->DeleteSubrange(1, 3);
    digs.mutable_soilder(0)->set_num(1);
    const double most = DBCManager->get("Soilder", digs.soilder(0).index()).number("Capacity");
    EXPECT_THAT(gathered(), HasSubstr(shortNumber(std::min(most, std::floor(900 * speed)))));
}

// The card stays open while the lists change beneath it. It has to find its army again in each new
// list, first among the player's own marches and then among the incoming ones.
TEST_F(MarchRules, SaysWhenAnArmyIsNoLongerOnItsWay) {
    const auto told = [&] { return DialogManager->find<WarInfoWindow>()->textOf("battleInfoTxt"); };
    sendArmies();
    WarInfoWindow::show(*BattleData->march(2));
    EXPECT_EQ(told(), phrase("KV_March"));
    pb::SseMarch marches;
    *marches.add_march() = march(2, States::AttackCityBack, 0, 100);
    tell(marches);
    EXPECT_EQ(told(), phrase("KV_Back_Tracking"));
    tell(pb::SseMarch());
    EXPECT_EQ(told(), phrase("KV_March_Over"));

    comeEnemies();
    WarInfoWindow::show(BattleData->incoming().front());
    // The same enemies are told again as new messages. The card must recognise its army by its key
    // and not take it for a lost one.
    comeEnemies();
    EXPECT_EQ(told(), phrase("KV_March"));
    tell(pb::SseMarchIncome());
    // The card of an incoming army is given two seconds to notice that the army is gone.
    pilot.wait(2);
    EXPECT_EQ(told(), phrase("KV_March_Over"));
    EXPECT_FALSE(pilot.sees("time"));
}

// An order for an army locks its buttons until the server answers. A refusal is an answer too, so
// after it the next order must be possible.
TEST_F(MarchRules, OrdersArmiesOneThingAtATime) {
    sendArmies();
    openWindow("OperationsWindow");
    pilot.wait(0.5f);
    pilot.tap("speedUpBtn");
    agree();
    EXPECT_EQ(asked("SceMarchSpeed"), 1);
    pilot.wait(0.5f);
    EXPECT_FALSE(pilot.get<Widget>("callBackBtn").enabled()) << "until the answer has come";
    pb::SseMarchSpeed refused;
    refused.set_result(202);
    server.send(refused);
    pilot.wait(1.5f);
    pilot.tap("callBackBtn");
    agree();
    EXPECT_EQ(asked("SceMarchCallback"), 1);
}

TEST_F(MarchRules, OpensAnArmyOnlyWhenItIsKnown) {
    comeEnemies();
    openWindow("OperationsInComeWindow");
    pilot.wait(0.5f);
    // Pays for scouting and lets the server answer with the given result. The enemies are told
    // again afterwards, because whether the soldiers are known comes with that list and not with
    // the answer.
    const auto order = [&](int result) {
        pilot.tap("toutBtn");
        agree();
        pb::SseDetectMarchIncome answer;
        answer.set_result(result);
        server.send(answer);
        comeEnemies();
        pilot.wait(0.5f);
    };
    // Refused, and the list still says that the soldiers are unknown, so no card may open.
    order(202);
    EXPECT_FALSE(DialogManager->find<WarInfoWindow>());
    knows_ = true;
    // Now the list has the soldiers, and the card opens by itself, without a tap on the row. Both
    // attempts have sent a request.
    order(0);
    EXPECT_TRUE(DialogManager->find<WarInfoWindow>());
    EXPECT_EQ(asked("SceDetectMarchIncome"), 2);
}

TEST_F(MarchRules, AnArmysClockRuns) {
    WarInfoWindow::show(march(2, States::AttackCityForward, 10, 100));
    const auto& window = *DialogManager->find<WarInfoWindow>();
    const std::string before = window.textOf("time");
    // Nothing is told by the server in these seconds, so the window has to count down on its own.
    pilot.wait(3);
    EXPECT_NE(window.textOf("time"), before);
}

TEST_F(MarchRules, LeavesTheMarksForWhatIsChosen) {
    const WorldTarget city{.tile = {12, 299}, .uid = "7", .name = "Ravenmoor", .level = 85};
    CollectData->add(city);
    // Opens the marks on their second page, that of the cities, and taps a button in it. What
    // follows depends on the answer about the city, which tellLord gives.
    const auto choose = [&](const char* button) {
        openWindow("CollectWindow", {.tab = 2});
        pilot.wait(0.5f);
        pilot.tap(button);
        pilot.wait(0.5f);
    };
    // The server's answer about the place, with the fields written as text. Fields that aren't
    // named keep their defaults, such as no shield.
    const auto tellLord = [&](const char* lord) {
        tell<pb::SseBattleGrid>(lord);
        pilot.wait(0.5f);
    };
    choose("detectBtn");
    tellLord("userName: 'Ravenmoor' userLevel: 3");
    // The mark says level 85, but the server now says 3. The question must name the price for the
    // new level, not for the stored one.
    const int price = WorldTarget{.level = 3}.scoutCost();  // the lord's level has changed
    EXPECT_THAT(DialogManager->find<Dialog>()->textOf("message"), HasSubstr(shortNumber(price)));
    agree();
    EXPECT_EQ(asked("SceDetectUserCity"), 1);
    // After the order the window of marks is closed as well, so that the player is back with what
    // he chose.
    EXPECT_FALSE(DialogManager->find<BaseWindow>());
    choose("attackBtn");
    tellLord("userName: 'Ravenmoor' protect: true");
    EXPECT_FALSE(DialogManager->find<Army2War>()) << "he has a shield";
    DialogManager->closeAll(true);
    choose("attackBtn");
    tellLord("userName: 'Ravenmoor'");
    ASSERT_TRUE(DialogManager->find<Army2War>());
    // The city that was marked has to reach the window of the attack as its target.
    EXPECT_EQ(DialogManager->find<Army2War>()->target().place.uid, "7");
    DialogManager->closeAll(true);

    // When the server says that a city is gone, that concerns the city of the last question, whatever other
    // answers come.
    const auto refuse = [&](auto answer) {
        answer.set_result(7010);
        server.send(answer);
        DialogManager->closeAll(true);
    };
    // Makes this city the one of the last question. The refusal of a callback must leave its mark
    // alone, while the same result for the scouting turns it off.
    WorldData->scout(city);
    refuse(pb::SseMarchCallback());
    EXPECT_TRUE(CollectData->cities().at(0).enabled);
    refuse(pb::SseDetect());
    EXPECT_FALSE(CollectData->cities().at(0).enabled);
    openWindow("CollectWindow", {.tab = 2});
    pilot.wait(0.5f);
    // A city that is gone stays visible with its button disabled as long as the window is open.
    // Closing the window then removes its mark.
    EXPECT_FALSE(pilot.get<Widget>("attackBtn").enabled());
    pilot.tap("closeBtn");
    EXPECT_TRUE(CollectData->cities().empty());
}

}  // namespace
}  // namespace korvalt
