/*
 * Drives the equipment windows by taps on the screens of allScreens(), and checks pictures, texts
 * and the number of requests sent. The tests change the server's state in lord through bag() and
 * general(); the client learns of it only when tell() or grant() sends it. So a step runs in the
 * order of change, tell, tap and expect, with waits in between because windows take time to open
 * and close.
 */
#include "game/equipment/EquipWindow.h"

#include "game/equipment/EquipInfoWindow.h"
#include "game/testing/LordTest.h"
#include "protocol/general.pb.h"
#include "protocol/march.pb.h"
#include "state/GeneralData.h"

namespace korvalt {
namespace {

constexpr const char *cell = "ScrollView/equip_item", *onlyButton = "enhance2_btn";

class EquipWindowTest : public OnAllScreens<LordTest> {
protected:
    EquipWindowTest() : OnAllScreens("equipment") {}

    pb::SseEquipment& bag() { return *lord.mutable_equipment(); }
    // This general wears some of it.
    pb::SseGeneral::General& general() { return *lord.mutable_general()->mutable_general()->rbegin(); }

    const EquipWindow& show(const WindowTarget& target) {
        const auto& window = open<EquipWindow>(target);
        pilot.wait(0.5f);
        return window;
    }
    // The cast is to a reference, so a scroll view whose first child is no ListPanel throws
    // std::bad_cast. Call it anew after a tap that may rebuild the list.
    static ListPanel& cells(const View& page) {
        return dynamic_cast<ListPanel&>(*page.get("ScrollView").children().front());
    }
    void sendAway() {
        // The id here must equal the one given to the march below, as it is what ties the general
        // to it. Both are set before the single tell(), so the client doesn't see one without the
        // other.
        general().set_marchid(5);
        auto& march = *lord.mutable_march()->add_march();
        march.set_id(5);
        march.set_state(pb::SseMarch::AttackCityForward);
        tell();
    }
    template <class Answer>
    void grant() {
        // Answers the order with a message of default values and then sends the bag as it stands,
        // so the test must have changed the bag before it calls this.
        server.send(Answer());
        tell(bag());
    }
    // Taps, and waits until what opens or closes has come to rest.
    void tap(engine::Pilot::Target target) {
        pilot.tap(target);
        pilot.wait(0.4f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, EquipWindowTest, allScreens(), screenName);

TEST_P(EquipWindowTest, SellsRoomForMore) {
    const View& window = show(WindowTarget());
    picture("bag", "Orange (on) … zb_40001 +1 … Room 12/36 More room gem_small 50");
    EXPECT_EQ(window.textOf("Label_rl_Clone"), "12/36");
    EXPECT_FALSE(window.get("tanhao").visible());
    tap("equip_ui/CheckBox_4");
    picture("green", "zb_10003 worn +9 zb_10002 worn +6 zb_10001 worn +3 zb_10004 +1 … Room 10/36");
    tap("equip_ui/CheckBox_2");

    // Less room than there are pieces: the label has to show 10/7 as it is, not cut the count down
    // to the room, and the warning comes up.
    bag().set_capacity(7);
    tell(bag());
    EXPECT_EQ(window.textOf("Label_rl_Clone"), "10/7");
    picture("crowded", "Room 10/7 warning");
    tap("tanhao");
    picture("crowded_why", "for up to 60 pieces.");
    tap("queding");

    tap("kuochong");
    picture("room", "It takes 50 of your gems, and makes room for 6 more pieces");
    tap("queding");
    EXPECT_EQ(asked("SceEquipmentCapacityUp"), 1);
    EXPECT_FALSE(window.get("kuochong").enabled()) << "until the answer has come";

    // 60 is the limit that the warning's text has named, so after this the button must not bring
    // up a confirmation again.
    bag().set_capacity(60);
    grant<pb::SseEquipmentCapacityUp>();
    tap("kuochong");
    EXPECT_FALSE(pilot.sees("queding")) << "it can't grow any more";
}

TEST_P(EquipWindowTest, OffersAGeneralWhatFits) {
    const WindowTarget place{.general = general().id(), .place = 4};
    show(place);
    picture("choice", "zb_40004 +1 zb_40005 +1");
    tap(cell);
    picture("choice_info", "Pumpkin Lantern … Experience from battles +0.5% Power 40 … Put on");
    tap(onlyButton);
    EXPECT_EQ(asked("SceEquipmentPutOn"), 1);
    pilot.wait(0.5f);
    EXPECT_EQ(DialogManager->find<EquipWindow>(), nullptr);

    // The same taps as before, but putOn() finds the general away and sends nothing, so the count
    // of requests stays at 1.
    sendAway();
    show(place);
    tap(cell);
    tap(onlyButton);
    EXPECT_EQ(asked("SceEquipmentPutOn"), 1) << "he is away";

    bag().clear_equipment();
    tell(bag());
    show(place);
    picture("choice_none", "Nothing here fits … Room 0/36");
}

TEST_P(EquipWindowTest, TakesOffWhatAGeneralWears) {
    // Hides the fixture's show(): the info window is opened directly for the first piece that the
    // general wears. The model is asked on each call, because tell() may have replaced its
    // contents in between. He must wear at least one piece, or front() has nothing to return.
    const auto show = [&] {
        open<EquipInfoWindow>(GeneralData->find(general().id())->worn.front().item,
                              EquipInfoWindow::OnGeneral);
        pilot.wait(0.4f);
    };
    show();
    picture("worn",
            "zb_10001 +3 Also cuts cheese. Strength of the general +3 Power 15 yingxiong_3 Worn by Isaura "
            "Venn Take off Enhance");
    tap("takeoff_btn");
    EXPECT_EQ(asked("SceEquipmentTakeOff"), 1);

    sendAway();
    show();
    tap("takeoff_btn");
    EXPECT_EQ(asked("SceEquipmentTakeOff"), 1) << "he is away";
}

TEST_P(EquipWindowTest, EnhancesOnePieceWithOthers) {
    auto& target = *bag().mutable_equipment(0);
    // Level 9 leaves this piece a single level to grow, so even ten pieces can only bring it to
    // 10, and the answer further down takes it to the top.
    target.set_level(9);
    tell(bag());
    open<EquipInfoWindow>(*EquipData->find(target.uniqid()));
    pilot.wait(0.4f);
    tap(onlyButton);
    // The button of the info window has opened this window, so it is fetched from the
    // DialogManager instead of being opened here.
    const View& window = *DialogManager->find<EquipWindow>();
    pilot.wait(0.5f);
    const View page = window.view("equip_enhance");
    picture("target", "Level Strength 9 9 0% 0/100 … Choose ten Enhance gold_small 0");
    tap("enhance_btn");
    EXPECT_EQ(asked("SceEquipmentUpgrade"), 0) << "nothing to use up yet";

    tap("select_btn");
    EXPECT_EQ(cells(page).chosen().size(), 10);
    picture("fed",
            "Level Strength 9 next 10 9 next 10 100% Highest level +170 … zb_20003 yes (on) +1 zb_20004 +1 … "
            "Choose none Enhance gold_small 3800");
    // Ten are chosen already, so a tap on one more must leave the choice at ten and only bring the
    // message.
    tap(&cells(page).row(11).root());
    EXPECT_EQ(cells(page).chosen().size(), 10);
    picture("too_many", "Ten at a time is the most");
    tap("select_btn");
    EXPECT_TRUE(cells(page).chosen().empty());

    // One piece gives 10 of the 100 points that the level needs, which makes the 10% and 10/100 in
    // the picture below, at a price of 200.
    tap(&cells(page).row(1).root());
    EXPECT_EQ(page.textOf("tf_getexp"), "+10");
    EXPECT_EQ(page.textOf("enhance_btn/price"), "200");
    tap("enhance_btn");
    EXPECT_EQ(asked("SceEquipmentUpgrade"), 1);
    EXPECT_FALSE(page.get("enhance_btn").enabled());
    picture("waits", "10% 10/100 +10 … Enhance gold_small 200 (grey)");

    target.set_level(10);  // the highest of its quality
    grant<pb::SseEquipmentUpgrade>();
    EXPECT_FALSE(page.get("infoPanel").visible());
    picture("top", "This piece has reached its highest level");
}

// The loop erases from the front until a piece with a cfgid of at least 40000 leads the bag. The
// bag must hold such a piece, or the loop would read the first element of an empty list.
TEST_P(EquipWindowTest, AsksBeforeOrangePiecesGo) {
    while (bag().equipment(0).cfgid() < 40000) bag().mutable_equipment()->erase(bag().equipment().begin());
    tell(bag());
    const View page = show({.tab = 2}).view("equip_enhance");
    picture("choose", "Choose the piece that is to grow stronger. Equipment_null zb_40001");
    // The same row is tapped twice with different effects: the first tap picks the piece that is
    // to grow, the second one that is to be used up.
    tap(&cells(page).row(1).root());
    tap(&cells(page).row(1).root());
    tap("enhance_btn");
    picture("orange", "Orange ones are among them,");
    EXPECT_EQ(asked("SceEquipmentUpgrade"), 0);
    tap("queding");
    EXPECT_EQ(asked("SceEquipmentUpgrade"), 1);
}

TEST_P(EquipWindowTest, ExplainsItself) {
    show({.tab = 3});
    picture("about", "Choose a piece, then up to ten others.");
}

}  // namespace
}  // namespace korvalt
