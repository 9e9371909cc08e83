/*
 * Runs the barracks window and the soldier details on each screen that allScreens gives. A test
 * changes the lord's data, passes it on with tell, taps through pilot as a player would, and then
 * checks texts, buttons and the requests that were asked for.
 */
#include "game/army/CampWindow.h"

#include "game/army/Soldiers.h"
#include "game/testing/LordTest.h"
#include "protocol/army.pb.h"

namespace korvalt {
namespace {

class CampWindowTest : public OnAllScreens<LordTest> {
protected:
    CampWindowTest() : OnAllScreens("camp") {}
};

INSTANTIATE_TEST_SUITE_P(Screens, CampWindowTest, allScreens(), screenName);

TEST_P(CampWindowTest, TrainsAsManyAsThePlayerChooses) {
    // The queue has to be empty, or the last picture would show orders instead of the message that
    // nobody is being trained.
    lord.mutable_soilder()->mutable_barrack1()->mutable_call()->Clear();
    tell(lord.soilder());
    const auto& window = open<CampWindow>({.tab = 2, .building = idOf(Building::Barrack)});
    picture("kinds",
            "bing_10001 Bowman Off duty: 260 time 00:03 info down bing_20001 Spearman Off duty: 510");
    pilot.tap(window.getFirstToggleBtn());
    picture("choice",
            "attack 25 +2.4 life 80 +6 KV_SoilderSkill_1 Volley What Needed You have food_small Food 15 "
            "1.25M yes … 0% plus 1 time 00:03 Train");
    pilot.type("soilderNum", "30");
    tell();  // news from the server must not change his choice
    EXPECT_EQ(window.textOf("soilderNum"), "30");
    pilot.tap("anniu2");
    EXPECT_EQ(asked("SceSoilderCall"), 1);
    pilot.wait(0.5f);
    // Tab 3 is Orders, where an order that was sent leads.
    EXPECT_EQ(window.tab(), 3);
    EXPECT_EQ(window.textOf("kongbai_1/wenzi"), "") << "the request is on its way";
    pb::SseSoilderCall refusal;
    // The refusal ends the wait, so orders are free again and showOrders puts in the message for
    // an empty queue.
    refusal.set_result(204);
    server.send(refusal);
    picture("nobody", "Nobody is being trained here");
    EXPECT_EQ(window.textOf("kongbai_1/wenzi"), phrase("KV_CAMP_EMPTY_TIP"));
}

TEST_P(CampWindowTest, ShowsWhatIsUnderWay) {
    const auto& window = open<CampWindow>({.tab = 3, .building = idOf(Building::Barrack)});
    picture("queue",
            "Crossbowman x40 44% 03:20 info Stop Speed up gem_small 4 bing_20002 Swordsman x40 0% Waits its "
            "turn");
    EXPECT_EQ(window.textOf("jindutiao/Label"), "03:20");
    pilot.tap(window.getSpeedUpBtn());
    picture("hurry", "It takes 4 of your gems.");
    pilot.tap("queding");
    EXPECT_EQ(asked("SceSoilderCallSpeed"), 1);
    pilot.wait(0.5f);
    EXPECT_FALSE(window.getSpeedUpBtn()->enabled()) << "until the answer has come";

    // Takes out the order being worked on. The next one, which was waiting its turn, moves up to
    // the first row.
    lord.mutable_soilder()->mutable_barrack1()->mutable_call()->erase(
        lord.soilder().barrack1().call().begin());
    tell(lord.soilder());
    EXPECT_EQ(window.textOf("jindutiao/Label"), phrase("KV_WAITING"));
}

TEST_P(CampWindowTest, KeepsClosedWhatHigherBarracksTrain) {
    // Level 2 is one short of the 3 that the Scout Rider asks for, so closedBecause gives a reason
    // and his row is locked.
    lord.mutable_city()->mutable_construction(3)->set_level(2);
    tell(lord.city());
    const auto& window = open<CampWindow>({.tab = 2, .building = idOf(Building::Barrack2)});
    picture("locked",
            "bing_20001 Spearman Off duty: 510 time 00:03 info down bing_30001 Scout Rider Off duty: 760 "
            "locked Opens at level 3 here");
    EXPECT_FALSE(window.getFirstToggleBtn()->enabled() &&
                 window.getCampPanel()->row(3).get("toggleBtn").enabled());
}

TEST_P(CampWindowTest, TellsAllAboutASoldier) {
    SoldierDetail::viewDetail(DBCManager->get("Soilder", 30002));
    picture("detail", "attack 33 +2.5 life 165 +9.1 … Carries 14 of any resource home");
    // viewDetail returns nothing, so the open dialog is looked up through DialogManager.
    const auto& features = DialogManager->find<SoldierDetail>()->get<engine::ScrollView>("features");
    EXPECT_LE(features.contentSize().height, features.size().height) << "all is in sight";
}

}  // namespace
}  // namespace korvalt
