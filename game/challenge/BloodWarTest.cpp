/*
 * Plays the server for the tower's windows: a test changes the lord's run, tells it to the client,
 * and then checks what the windows show or which requests went out. BloodWarTest holds the helpers
 * for this, and BloodWarLooksTest takes one run through its stages on several screens and compares
 * pictures. The other tests cover timing, the limits on runs, the end of a run, replays, the
 * ranking and the list of marches. Changes to the lord reach the client only through tell, so the
 * helpers that merely edit the run must come before the step that sends it.
 */
#include <gmock/gmock.h>

#include "base/DBCManager.h"
#include "engine/Label.h"
#include "engine/Pilot.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/testing/TestBattle.h"
#include "game/challenge/BloodWarEndWindow.h"
#include "game/challenge/BloodWarEntranceWindow.h"
#include "game/challenge/BloodWarSecondaryWindow.h"
#include "game/challenge/BloodWarWindow.h"
#include "game/march/Army2War.h"
#include "game/march/WarInfoWindow.h"
#include "game/testing/LordTest.h"
#include "state/GeneralData.h"
#include "state/bloodWarData.h"
#include "ui/AlertMsg.h"
#include "ui/Animation.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using testing::AnyOf;
using Tower = pb::SseTower;

// A lord whose army is in the tower.
class BloodWarTest : public LordTest {
protected:
    explicit BloodWarTest(engine::StageSettings settings = {}) : LordTest(settings) {}

    // A reference into the lord himself, so what a test sets here stays for its later steps.
    Tower& run() { return *lord.mutable_tower(); }
    // Whole seconds of the server's clock, with the fraction cut off. Times derived from it can be
    // off by almost a second.
    int now() const { return static_cast<int>(ServerTimeData->serverNowTimeS()); }

    // Moves the run to a floor and a status that begin now, and sends it. Whatever find, win or
    // describeArmy added before goes out in the same message.
    void step(Tower::Status status, int tier, int runs = 1) {
        run().set_status(status);
        run().set_currentlevel(tier);
        run().set_starttime(now());
        // With today's date, the number of runs counts for today.
        run().set_date(ServerTimeData->dateNow());
        run().set_attacknum(runs);
        tell(run());
    }
    // Adds a buff found on a floor. The client learns of it with the next step or tell.
    void find(int tier, int buff) {
        auto& found = *run().add_buff();
        found.set_level(tier);
        found.set_buffid(buff);
    }
    // Puts the prize into the rewards of the whole run and into those of the current floor. No
    // helper empties either list, so prizes of later floors add to the earlier ones.
    void win(int kind) {
        for (auto* list : {run().add_reward(), run().add_currentreward()}) {
            list->set_type(pb::PB_Item::Equipment);
            list->set_index(kind);
            list->set_num(1);
        }
    }
    // Copies the lord's last general into the run, with the type, name and level by which the end
    // window looks for him among the player's own.
    void describeArmy() {
        const auto& general = *lord.general().general().rbegin();
        run().mutable_general()->set_generaltypeid(general.typeid_());
        run().mutable_general()->set_generalnameid(general.nameid());
        run().mutable_general()->set_generallevel(general.level());
        run().mutable_general()->set_generalslevel(general.slevel());
        // Four kinds of soldiers with 470 each, and two empty places, which the end window has to
        // show as well.
        for (const int soldier : {10003, 20003, 30002, 40001, 0, 0}) {
            auto& slot = *run().add_soilder();
            slot.set_index(soldier);
            slot.set_num(soldier > 0 ? 470 : 0);
        }
    }
};

class BloodWarLooksTest : public OnAllScreens<BloodWarTest> {
protected:
    BloodWarLooksTest() : OnAllScreens("tower") {}
};

TEST_P(BloodWarLooksTest, ShowsARunFromItsBeginningToItsEnd) {
    run().set_toplevel(37);
    // No run has begun yet, so enterTower opens the entrance.
    tell(run());
    enterTower();
    pb::SseTowerRank ranking;
    for (const char* name : {"Wilhelmina the Unbeatable", "Ann", "塔中客"}) {
        auto& item = *ranking.add_rankitem();
        // The server counts ranks from 0 and the window shows them from 1. The first name has the
        // size 1, thus rank 0 and level 80 - 13 = 67, and appears as "1 … Floor 67".
        item.set_rank(ranking.rankitem_size() - 1);
        item.set_name(name);
        item.set_level(80 - 13 * ranking.rankitem_size());
    }
    // Unlike the ranks above, the player's own rank is shown as it is sent, as 15.
    ranking.set_selfrank(15);
    tell(ranking);
    picture(
        "entrance",
        "Your record Floor 37 … 1 Wilhelmina the Unbeatable Floor 67 level 2 Ann Floor 54 … Your place 15");
    pilot.tap("more");
    pilot.wait(0.5f);
    picture("all_equipment");
    pilot.tap("close");
    pilot.wait(0.5f);
    pilot.tap("enter");
    pilot.wait(0.5f);
    picture("tower",
            "At home Equipment_normal_icon_lv Green gear for sure On floor 10 … One more run gem_small 40");
    pilot.tap("rules");
    picture("rules");
    DialogManager->topDialog()->close();
    pilot.wait(0.5f);
    // One run has been made today by default, so the next one costs gems. The question is
    // cancelled here, and the run goes on with steps told by the server.
    pilot.tap("Button_baoshi");
    picture("one_more_run", "It takes 40 of your gems");
    pilot.tap("quxiao");
    pilot.wait(0.5f);
    find(1, 4);
    step(Tower::Climb, 1);
    picture("setting_out", "Your army Floor 1");
    step(Tower::Battle, 1);
    pilot.wait(0.5f);
    picture("first_fight", "Your army Floor 1 … time 00:07 Watch buff Cold Draught: dodging +20%");
    run().set_currentrewardgeneralexp(120);
    // Buff, experience and prize are set before the step, because the notice reads them as soon as
    // the floor is won.
    find(2, 2);
    win(20006);
    step(Tower::Climb, 2);
    pilot.wait(0.5f);
    picture("floor_won", "Your army Floor 2 … The best prizes of this run zb_20006 All");
    // The notice closes after one second, so it is gone from the next picture.
    pilot.wait(1.5f);
    picture("climb");

    find(20, 5);
    // The kinds come unsorted and 10001 comes twice, while the pictures expect one entry for each
    // kind, the best first.
    for (const int kind : {10001, 10004, 20003, 10002, 10009, 20001, 10001, 30003}) win(kind);
    step(Tower::Climb, 20);
    pilot.wait(4);
    // On floor 20 the next sure prize is already that of floor 30, since (20 / 10 + 1) * 10 = 30.
    picture("great_guard",
            "Your army Floor 20 Equipment_normal_icon_lan Blue gear for sure On floor 30 … zb_30003 zb_20006 "
            "zb_20003 zb_20001 zb_10009 All");
    pilot.tap("more");
    picture("prizes", "zb_30003 zb_20006 zb_20003 zb_20001 zb_10009 zb_10004");
    pilot.tap("close");
    pilot.wait(0.5f);

    pilot.tap("records");
    pilot.wait(0.5f);
    // An empty answer comes first, to show the list's text for a player without records.
    pb::SseTowerHistory records;
    tell(records);
    picture("no_records", "No floor to tell of yet");
    // The newest floor comes first, as the list expects for its replay buttons. Floor 20 is lost
    // without experience, and all floors below it are won.
    for (int tier = 20; tier > 0; --tier) {
        auto& floor = *records.add_history();
        floor.set_level(tier);
        floor.set_win(tier < 20);
        floor.set_exp(tier < 20 ? 40 + tier : 0);
        // Cycles through the buffs 0, 1 and 2. Floor 20 gets 2 and floor 19 gets 1, the two that
        // the picture names.
        floor.set_buff(tier % 3);
        if (tier % 3 == 1 || tier == 20) floor.add_equipment(20006);
        for (int soldier = 0; soldier < tier % 7; ++soldier) {
            auto& lost = *floor.add_soilderlost();
            // The kinds run through four groups before the next one in a group: 0 to 3 give 10001,
            // 20001, 30001 and 40001, and 4 gives 10002. Floor 20 loses 20 % 7 = 6 kinds with 7 *
            // 20 = 140 soldiers each.
            lost.set_index(10001 + soldier % 4 * 10000 + soldier / 4);
            lost.set_num(7 * tier);
        }
    }
    tell(records);
    picture("records",
            "Floor 20 Defeat Won: Company Banner Helped: Warm Bread: life +10% Fallen: Bowman x140, Spearman "
            "x140, … Floor 19 "
            "Victory Won: 59 experience, Company Banner Helped: Sharp Steps: attack +5%");
    pilot.tap("close");
    pilot.wait(0.5f);

    run().set_rewardgeneralexp(12'345);
    describeArmy();
    // The run ends on floor 20, which the records call a defeat, so the summary says floor 19.
    step(Tower::Finish, 20);
    picture("end",
            "Won up to floor 19 … Strength 125 Agility 195 Intelligence 118 Endurance 67 bing_10003 470 "
            "bing_20003 470 yuandunqibing 470 … jianglingjingyan_small +12,345 zb_30003");
}

INSTANTIATE_TEST_SUITE_P(Screens, BloodWarLooksTest, allScreens(), screenName);

// The army is in the right place also when the window opens while it climbs.
TEST_F(BloodWarTest, TheArmyGoesByTheServersClock) {
    find(12, 3);
    step(Tower::Climb, 12);
    // The window opens in the middle of the climb. The army must be placed by the time since the
    // run's start, not by the time since the window opened.
    pilot.wait(3);  // of 6
    enterTower();
    pilot.wait(0.5f);
    const auto& walker = pilot.get<Animation>("walk");
    const engine::Vec2 halfway = walker.position();
    EXPECT_TRUE(walker.visible());
    EXPECT_NEAR(halfway.x, 300, 60) << "between the floors";
    pilot.wait(1);
    // One second later it must have moved on clearly, which a walker standing still in the middle
    // would fail.
    EXPECT_GT(std::abs(walker.position().x - halfway.x), 40);
    pilot.wait(10);
    // The fight may be on either side of the tower, so only the distance from the middle at 300 is
    // checked.
    EXPECT_NEAR(std::abs(walker.position().x - 300), 155, 1) << "it waits where the fight will be";

    step(Tower::Battle, 12);
    pilot.wait(1.5f);
    // The start was cut to whole seconds, so after a second and a half either value is right.
    EXPECT_THAT(pilot.get<engine::Label>("daojishi").text(), AnyOf("00:07", "00:06"));
    EXPECT_EQ(pilot.get<engine::Label>("buff/text").text(), nameOfBuff(3));
    // Long after the countdown has run out, it must stay at zero and not become negative.
    pilot.wait(20);
    EXPECT_EQ(pilot.get<engine::Label>("daojishi").text(), "00:00");
}

TEST_F(BloodWarTest, TheTowerGrowsWithItsWindow) {
    step(Tower::Battle, 12);
    const auto& window = open<BloodWarWindow>();
    pilot.wait(0.5f);
    const engine::Node &guard = pilot.get("boss"), &floor = pilot.get("labelNum");
    // The distance between the guard and the floor's number on the screen, which must not change
    // when the window grows.
    const auto above = [&] { return guard.screenFrame().y - floor.screenFrame().y; };
    const float before = above();
    // Makes the window taller while it is open, so the tower has to be laid out anew.
    window.root().setSize({640, 1422});
    pilot.wait(0.1f);
    EXPECT_EQ(above(), before);
    // Finds the upper edge of the highest storey. It must reach the top of the panel, or there
    // would be a gap above the tower.
    float top = 0;
    for (const auto& storey : pilot.get("pataPanel_Clone").children())
        top = std::max(top, storey->screenFrame().top());
    EXPECT_GE(top, pilot.get("pataPanel").screenFrame().top());
}

TEST_F(BloodWarTest, OneRunADayIsFreeAndOthersDependOnTheVipLevel) {
    enterTower();
    open<BloodWarWindow>();
    pilot.wait(0.5f);
    // From top to bottom: no runs left even though one is paid, a paid run, one that can be
    // bought, one that needs a higher VIP level, and the free one. An empty text means that the
    // tap must open the choice of an army.
    const struct {
        int runs, vip;  // as players see it
        bool paid;
        const char* button;
        std::string says;  // nothing where an army can be sent
    } cases[] = {
        {4, 5, true, "TexButton_free", phrase("KV_bloodWar_WarNumLimit")},
        {2, 3, true, "TexButton_free", ""},
        {1, 1, false, "Button_baoshi", phrase("KV_bloodWar_end_chargerGemPrompt", 40)},
        {1, 0, false, "Button_baoshi", phrase("KV_bloodWar_end_chargerVipPrompt", 1)},
        {0, 0, false, "TexButton_free", ""},
    };
    for (const auto& [runs, vip, paid, button, says] : cases) {
        SCOPED_TRACE(std::to_string(runs) + " runs, VIP " + std::to_string(vip));
        // The server's level is one above the one that players see, so VIP 0 is sent as 1.
        lord.mutable_vip()->set_level(vip + 1);
        tell(lord.vip());
        run().set_reset(paid);
        step(Tower::Init, 0, runs);
        pilot.wait(1.5f);
        pilot.tap(button);
        pilot.wait(0.5f);
        Dialog* box = AlertMsg->openBox();
        // Without a box the text is empty, which is what the cases with a possible run expect.
        EXPECT_EQ(box ? box->textOf("message") : "", says);
        EXPECT_EQ(DialogManager->find<Army2War>() != nullptr, says.empty());
        // Closes the box or the choice of an army, whichever has opened, so the next case starts
        // from the tower.
        DialogManager->topDialog()->close();
        pilot.wait(0.5f);
    }
    run().set_date(20200101);
    tell(run());
    EXPECT_TRUE(bloodWarData->isFree()) << "a new day";
}

TEST_F(BloodWarTest, OnlyItsRecordsTellWhetherTheLastFloorWasWon) {
    const int top = BloodWarModel::tiers();
    run().set_toplevel(top);  // reached on another day
    step(Tower::Battle, top);
    step(Tower::Finish, top);
    // The end of the run makes the client ask for the records by itself.
    EXPECT_EQ(asked("SceTowerHistoryLoad"), 1);
    // Until they come, the last floor counts as lost, although the record of another day has
    // reached it.
    EXPECT_EQ(bloodWarData->endTier(), top - 1);
    tell<pb::SseTowerHistory>("history { win: true level: " + std::to_string(top) + " }");
    EXPECT_EQ(bloodWarData->endTier(), top);
}

TEST_F(BloodWarTest, SaysWhetherTheBestAreAwaitedRefusedOrNobody) {
    enterTower();
    pilot.wait(0.5f);
    // While the answer is awaited, the window must not claim that there are no climbers.
    EXPECT_FALSE(pilot.sees("nobody"));
    // Long enough for the request to count as unanswered, after which the button for another try
    // appears.
    pilot.wait(16);
    pilot.picture("tower_not_told");
    pilot.tap("again");
    // The first request came from opening the window, the second from the tap.
    EXPECT_EQ(asked("SceTowerRankLoad"), 2);
    tell(pb::SseTowerRank());
    EXPECT_TRUE(pilot.sees("nobody"));
}

TEST_F(BloodWarTest, TheArmyIsListedWithItsFloor) {
    step(Tower::Battle, 12);
    auto& march = *lord.mutable_march()->add_march();
    march.set_id(7);
    march.set_state(pb::SseMarch::AttackTower);
    march.set_start(now());
    // The step lasts 8 seconds and one passes before the check, so the bar reads 00:07.
    march.set_reach(now() + 8);
    march.set_generaltypeid(20005);
    march.set_generalnameid(20005);
    march.set_generallevel(12);
    tell(lord.march());
    openWindow("OperationsWindow");
    pilot.wait(1);
    pilot.picture("tower_listed");
    EXPECT_TRUE(pilot.sees("d_junqing"));
    EXPECT_EQ(pilot.get<engine::Label>("d_junqing/resTxt").text(), phrase("KV_bloodWar_tierNumText", 12));
    // An army in the tower can be neither called back nor sped up.
    EXPECT_FALSE(pilot.get<Widget>("callBackBtn").visible());
    EXPECT_FALSE(pilot.get<Widget>("speedUpBtn").visible());
    EXPECT_EQ(pilot.get<engine::Label>("jindutiao/Label").text(), "00:07");
    // Waits beyond the end of the step without telling a new one.
    pilot.wait(8);
    EXPECT_EQ(pilot.get<engine::Label>("jindutiao/Label").text(), phrase("KV_Loading"))
        << "between two steps";
    pilot.tap("infoBtn");
    pilot.wait(1);
    pilot.picture("tower_army");
    EXPECT_EQ(DialogManager->find<WarInfoWindow>()->textOf("battleInfoTxt"), phrase("KV_TOWER_ARMY", 12));
}

TEST_F(BloodWarTest, APaidRunBeginsAtOnceAndIsPaidOnce) {
    open<BloodWarWindow>();
    // One run is already used today and none is paid, so the button for gems is shown.
    step(Tower::Init, 0);
    pilot.wait(1);
    pilot.tap("Button_baoshi");
    pilot.wait(0.5f);
    pilot.tap("queding");
    pilot.wait(1.5f);
    EXPECT_EQ(asked("SceTowerReset"), 1);
    EXPECT_FALSE(pilot.get<Widget>("Button_baoshi").enabled()) << "until the server has answered";
    // The answer comes first and then the run with its paid state. The choice of an army must open
    // without another tap.
    tell(pb::SseTowerReset());
    run().set_reset(true);
    tell(run());
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<Army2War>());
}

TEST_F(BloodWarTest, TheEndIsShownOnceAndNotDuringAReplay) {
    // Lies under the tower, so it is there for the tap on "enter" further below.
    open<BloodWarEntranceWindow>();
    open<BloodWarWindow>();
    step(Tower::Battle, 3);
    pilot.wait(1);
    pilot.tap("records");  // they stay open meanwhile
    pilot.wait(1);
    bloodWarData->watchFight(3);
    EXPECT_EQ(asked("SceTowerBattleLoad"), 1);
    pb::SseTowerBattle battle;
    // Answers the request for floor 3 with a ready-made battle, which opens the replay.
    battle.set_level(3);
    *battle.mutable_battle() = TestBattle().record;
    tell(battle);
    pilot.wait(0.5f);
    ASSERT_TRUE(DialogManager->find<SceneBattle>());
    // The run ends while the replay is on the screen. The summary has to wait until the replay is
    // closed.
    step(Tower::Finish, 3);
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<BloodWarEndWindow>());
    DialogManager->find<SceneBattle>()->close();
    pilot.wait(1);
    ASSERT_TRUE(DialogManager->find<BloodWarEndWindow>());
    pilot.tap("exit");
    pilot.wait(1);
    EXPECT_EQ(asked("SceTowerClean"), 1);
    EXPECT_FALSE(DialogManager->find<BloodWarWindow>());
    // The records were opened from the tower and have to close together with it.
    EXPECT_FALSE(DialogManager->find<BloodWarSecondaryWindow>());
    pilot.tap("enter");
    pilot.wait(1);
    EXPECT_TRUE(DialogManager->find<BloodWarWindow>());
    // The client's last news is still the finished run. Having left it must be enough to keep the
    // summary from coming back.
    EXPECT_FALSE(DialogManager->find<BloodWarEndWindow>()) << "the server hasn't answered yet";
}

TEST_F(BloodWarTest, TheEndShowsTheLeaderAsHeIsByThen) {
    // Describes him before he rises, so the run keeps the old level and the lord's general is one
    // above it.
    describeArmy();
    auto& leader = *lord.mutable_general()->mutable_general()->rbegin();
    leader.set_level(leader.level() + 1);
    tell(lord.general());
    open<BloodWarWindow>();
    step(Tower::Finish, 3);
    pilot.wait(0.5f);
    const auto* end = DialogManager->find<BloodWarEndWindow>();
    ASSERT_TRUE(end);
    // The expected value comes from the general as he is now, with all that GeneralData adds to
    // his own attributes.
    const double strength = GeneralData->attributes(*GeneralData->find(leader.id())).strength;
    EXPECT_EQ(end->textOf("strength"), phrase("KV_Strength") + " " + whole(static_cast<int>(strength)));
}

}  // namespace
}  // namespace korvalt
