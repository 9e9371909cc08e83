/*
 * Tests the power window, the shared card and the model behind them against a pretended server.
 * Each test changes the lord's data, sends it with tell() so that the models take it over, and
 * then looks at the window or at PowerCard. Pictures are compared as texts in which an ellipsis
 * skips what doesn't matter.
 */
#include "game/power/BattleCapacityWindow.h"

#include "base/DBCManager.h"
#include "game/general/AlehouseWindow.h"
#include "game/power/PowerCard.h"
#include "game/testing/LordTest.h"
#include "protocol/player.pb.h"
#include "state/UnionData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Stands in for the windows of others.
struct Opened : BaseWindow {
    // Two captions, because the ways below lead to tab 1 or tab 2.
    explicit Opened(const WindowTarget&) : BaseWindow({.captions = {"1", "2"}}, "") {}
};

class BattleCapacityTest : public OnAllScreens<LordTest> {
protected:
    BattleCapacityTest() : OnAllScreens("power") {
        lord.mutable_user()->set_name("Aldous");
        tell(lord.user());
    }

    // The wait lets the window settle before anything is read or tapped.
    BattleCapacityWindow& show(int tab = 1) {
        auto& window = open<BattleCapacityWindow>({.tab = tab});
        pilot.wait(0.5f);
        return window;
    }
    void tap(const char* button) {
        pilot.tap(button);
        pilot.wait(1.5f);
    }
    // Sets the level of both barracks.
    void setBarracks(int level) {
        // Only buildings that the city already has are changed; none is added.
        for (auto& building : *lord.mutable_city()->mutable_construction())
            if (building.type() == pb::SseCity::Barrack1 || building.type() == pb::SseCity::Barrack2)
                building.set_level(level);
        tell(lord.city());
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, BattleCapacityTest, allScreens(), screenName);

TEST_P(BattleCapacityTest, SharesTheCard) {
    // The alliance is taken away in the model and in the lord's data, so that the choice of
    // channel has to show its button grey.
    UnionData->leave();
    tell<pb::SseUnionQuit>("");
    lord.mutable_alliance()->clear_selfunion();
    tell(lord.alliance());
    const View window = show();
    picture("card",
            "Aldous Level 45 Power 203,824 … pinzhiss Isaura Venn Level 30 … Best skill Level 7 All skills "
            "84 … bing_10004 Marksman gongbingpijia Jerkins Level 2 gongbingwuqi Better Bows Level 3 "
            "bing_20003 Axeman");
    tap("TextButton_fenxiang");
    EXPECT_FALSE(pilot.get<Widget>("TextButton_lianmeng").enabled()) << "he has no alliance";
    picture("share", "World alliance (grey) Alliance (grey)");
    tap("TextButton_shijie");
    EXPECT_EQ(asked("SceShareInfo"), 1);
    // Sharing is blocked from the tap until the server's answer, which is sent by hand here to see
    // both states.
    EXPECT_FALSE(window.get("TextButton_fenxiang").enabled());
    tell<pb::SseShareInfo>("");
    EXPECT_TRUE(window.get("TextButton_fenxiang").enabled());

    // The player's own card comes back as if somebody had shared it, so the dialog must show the
    // same labels as the window.
    pb::SseLoadShareData shared;
    shared.set_infotype(pb::SceShareInfo::Power);
    *shared.mutable_powerdata() = PowerCard->card();
    server.send(shared);
    pilot.wait(0.3f);
    picture("shared", "Aldous Level 45 Power 203,824 … Best skill Level 7");
    const auto* card = DialogManager->find<BattleCapacityShare>();
    ASSERT_TRUE(card);
    for (const char* label : {"myQueueTxt", "simplePanel/nameText", "bubing/nameText", "qixie/keji2/dengji"})
        EXPECT_EQ(card->textOf(label), window.textOf(label)) << label;
}

TEST_P(BattleCapacityTest, KnowsTheBestSoldiers) {
    // The limit is read from the table, so the test holds when the table's levels change. One
    // level below it the fifth tier is the best, at the limit the sixth, and without barracks the
    // first tier is named but locked.
    const int needed = DBCManager->get("Soilder", 10006).integer("BarrackLevel");
    for (const auto& [barracks, soldier, isOpen] :
         {std::tuple(0, 10001, false), {needed - 1, 10005, true}, {needed, 10006, true}}) {
        setBarracks(barracks);
        EXPECT_EQ(PowerCard->card().soildertech(0).index(), soldier);
        EXPECT_EQ(PowerCard->card().soildertech(0).unlock(), isOpen);
        EXPECT_EQ(PowerCard->card().soildertech_size(), 4);
    }
}

TEST_P(BattleCapacityTest, TakesTheFirstGeneralFromTheTavern) {
    // A copy is kept, because the generals are cleared next and sent again at the end.
    const auto generals = lord.general();
    lord.mutable_general()->clear_general();
    tell(lord.general());
    setBarracks(0);
    const View window = show();
    picture("newcomer", "No general yet … bing_10001 Locked");
    EXPECT_FALSE(PowerCard->card().has_general());
    tap("simplePanel_no/TextButton");
    ASSERT_TRUE(DialogManager->find<AlehouseWindow>());
    // The window is still open beneath the tavern, and the news alone must bring the general's
    // panel back.
    tell(generals);
    EXPECT_TRUE(window.get("simplePanel").visible());
    EXPECT_FALSE(window.get("simplePanel_no").visible());
}

// A card with values that the tables don't know must still open, with the unknown parts hidden.
// Its skill names no known icon, its general isn't found, and its single arm fills the first row,
// which leaves the infantry's row hidden.
TEST_P(BattleCapacityTest, TrustsNoSharedCard) {
    tell<pb::SseLoadShareData>(
        "infoType: 2 powerData { power: -5 name: 'Mallory' skill { id: '../../secret' level: 9 }"
        "general { typeId: 1 nameId: 2 equipment { index: 1 cfgId: 5 } }"
        "soildertech { index: 7 techOne: 99 levelOne: 5 techTwo: 2 levelTwo: 9999 unlock: true } }");
    const auto* card = DialogManager->find<BattleCapacityShare>();
    ASSERT_TRUE(card);
    EXPECT_FALSE(card->get("icon_jineng").visible());
    EXPECT_FALSE(card->get("simplePanel").visible());
    EXPECT_FALSE(card->get("bubing").visible());
    picture("strange", "Power -5 … No general yet");
}

TEST_P(BattleCapacityTest, ShowsTheWayToMore) {
    // In the order of the rows on the page: the first entry belongs to funcPanel1.
    constexpr struct {
        const char* window;
        int tab;
    } ways[] = {{"ChargeWindow", 1},     {"AlehouseWindow", 1}, {"bloodWarManager", 1},
                {"PlayerInfoWindow", 2}, {"CollegeWindow", 2},  {"CampWindow", 2}};
    // Ways count from 0 and rows from 1, so way 2 taps the button in funcPanel3.
    const auto improve = [&](size_t way) {
        const std::string row = "funcPanel" + std::to_string(way + 1);
        tap((row + "/TextButton_tisheng").c_str());
    };
    const auto& window = show(2);
    // The numbers count half stars. 7 gives three of zhandoulistar1, one zhandoulistar2 and one
    // empty zhandoulistar0; 1 gives a single zhandoulistar2.
    tell<pb::SsePowerStar>("vip: 0 general: 7 equipment: 10 skill: 14 tech: 1 soilder: 4");
    picture("ways",
            "zhandoulistar0 Improve jianghun Generals zhandoulistar1 zhandoulistar1 zhandoulistar1 "
            "zhandoulistar2 zhandoulistar0 Improve … Research zhandoulistar2 zhandoulistar0 … Soldiers "
            "zhandoulistar1 zhandoulistar1 zhandoulistar0");
    // At level 1 the way to the tower must leave the window open, while at level 20 below it leads
    // on.
    lord.mutable_user()->set_level(1);
    tell(lord.user());
    improve(2);
    EXPECT_TRUE(window.isOpened()) << "the tower isn't open yet";

    lord.mutable_user()->set_level(20);
    tell(lord.user());
    for (size_t way = 0; way < std::size(ways); ++way) {
        SCOPED_TRACE(ways[way].window);
        // Opened is registered under the name that the way asks for, so the test sees which name
        // and tab were used without needing the real window.
        Windows->add<Opened>(ways[way].window);
        // Closes what the last round opened, or find() could return the window of an earlier way.
        DialogManager->closeAll(true);
        pilot.wait(0.5f);
        show(2);
        improve(way);
        EXPECT_FALSE(DialogManager->find<BattleCapacityWindow>());
        const auto* opened = DialogManager->find<Opened>();
        ASSERT_TRUE(opened);
        EXPECT_EQ(opened->tab(), ways[way].tab);
    }
}

}  // namespace
}  // namespace korvalt
