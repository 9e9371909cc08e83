/*
 * Plays the tavern's page of generals on the screens of allScreens(), against a server that the
 * test controls. A test changes the data in `lord`, tells it to the client, taps as a player
 * would, then compares what the screen shows and counts the requests. Answers to orders come when
 * a test sends them, so the time in between can be checked as well.
 */
#include "game/general/AlehouseWindow.h"

#include "game/testing/LordTest.h"
#include "protocol/general.pb.h"
#include "protocol/march.pb.h"
#include "state/GeneralData.h"

namespace korvalt {
namespace {

class MyGeneralPanelTest : public OnAllScreens<LordTest> {
protected:
    MyGeneralPanelTest() : OnAllScreens("generals") {}

    const View& show() {
        // Tab 2 holds the generals; the half second lets the window finish opening before a test
        // taps.
        const auto& window = open<AlehouseWindow>({.tab = 2});
        pilot.wait(0.5f);
        return window;
    }
    void send(int march, pb::SseMarch::State state) {
        auto& sent = *lord.mutable_march()->add_march();
        sent.set_id(march);
        sent.set_state(state);
    }
    template <class Answer>
    void refuse() {
        // Works for an answer type that has a result. The tests take 1 as a refusal: the order is
        // over, nothing is gained, and the buttons can be used again.
        Answer answer;
        answer.set_result(1);
        server.send(answer);
        pilot.wait(0.1f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, MyGeneralPanelTest, allScreens(), screenName);

TEST_P(MyGeneralPanelTest, ShowsWhatEachIsDoing) {
    auto& generals = *lord.mutable_general();
    // An icon needs both halves: the general's entry names a march, and a march with that id is
    // sent along.
    generals.mutable_general(0)->set_marchid(1);
    generals.mutable_general(1)->set_marchid(5);
    send(1, pb::SseMarch::Defend);
    send(5, pb::SseMarch::AttackResourceDig);
    tell();
    const View& window = show();
    picture("list",
            "Generals: 13/16 jianghun Souls: 1800 … pinzhib Will Tanner Level 1 Hero Squad bonus 20 "
            "wjzhushou down yongbing pinzhic Rolf Penny Level 10 Mercenary Squad bonus 10 wjcaiji … Isaura "
            "Venn Level 30 Hero Squad bonus 210 star1 1 0% 0/4");
    pilot.tap(&window.get("toggleBtn"));
    pilot.wait(0.5f);
    EXPECT_FALSE(window.get("btnLayoff").enabled());

    // The part stays open, so its button has to follow the new marches without another tap.
    lord.mutable_march()->clear_march();
    tell(lord.march());
    EXPECT_TRUE(window.get("btnLayoff").enabled()) << "no march has him, whatever his entry says";

    generals.clear_general();
    tell(lord.general());
    picture("nobody", "Generals: 0/16");
}

TEST_P(MyGeneralPanelTest, TeachesAGeneral) {
    auto& items = *lord.mutable_prop();
    // With none of item 20006 left, the long lesson has to offer a purchase, while the short one
    // can still be used from the bag.
    for (auto& item : *items.mutable_prop())
        if (item.index() == 20006) item.set_num(0);
    tell();
    show();
    pilot.tap("toggleBtn");
    picture("detail",
            "Hubert Lane Level 20 Knight Squad bonus 35 … 4% 160/4000 … Gear power 0 … Strength 74 Agility "
            "43 Intelligence 43 Endurance 74");
    pilot.tap("zhaomu");
    picture("lessons",
            "Short Lesson Exp +500 You have: 8 Use item_20006 Long Lesson Exp +5000 gem_small 40 Buy & use");
    pilot.tap("btnBuyUse");
    EXPECT_EQ(asked("SceGeneralUseExpProp"), 1);
    EXPECT_FALSE(pilot.get<Widget>("btnBuyUse").enabled()) << "until the answer has come";
    refuse<pb::SseGeneralUseExpProp>();
    EXPECT_TRUE(pilot.get<Widget>("btnBuyUse").enabled());
}

TEST_P(MyGeneralPanelTest, DressesAGeneral) {
    const View& window = show();
    pilot.tap(&window.get("toggleBtn"));
    picture("dressed",
            "zb_10001 +3 zb_10002 +6 zb_10003 +9 … Gear power 90 … Strength 125 Agility 195.4 Intelligence "
            "118.2 Endurance 67.4");
    // Place 1 holds an item, so the tap opens its details and not the choice of equipment.
    pilot.tap("zhuangbei1");
    picture("worn", "zb_10001 +3 … Power 15 yingxiong_3 Worn by Isaura Venn");
    pilot.tap("close_btn");
    pilot.wait(0.5f);
    pilot.tap("maxBattle_btn");
    EXPECT_EQ(asked("SceEquipmentQuickChange"), 1);
    EXPECT_FALSE(window.get("maxBattle_btn").enabled());
    // Place 4 is empty, so the tap offers equipment for it, even though the quick change hasn't
    // been answered yet.
    pilot.tap("zhuangbei4");
    picture("choice");
    pilot.tap("ScrollView/equip_item");
    pilot.wait(0.5f);
    pilot.tap("enhance2_btn");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceEquipmentPutOn"), 1);
    // The button can be seen again once the windows over it have gone.
    EXPECT_TRUE(pilot.sees("maxBattle_btn"));
}

TEST_P(MyGeneralPanelTest, DismissesOne) {
    const View& window = show();
    pilot.tap("toggleBtn");
    pilot.wait(0.5f);
    pilot.tap("btnLayoff");
    picture("dismiss", "Dismiss Hubert Lane? … you gain 200 souls.");
    // Confirms the question; the request goes out only now.
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceGeneralFree"), 1);
    EXPECT_FALSE(window.get("btnLayoff").enabled());
    // After a refusal he is still there and idle, so he can be dismissed once more.
    refuse<pb::SseGeneralFree>();
    EXPECT_TRUE(window.get("btnLayoff").enabled());
}

TEST_P(MyGeneralPanelTest, DismissesMany) {
    const View& window = show();
    pilot.tap("TextButton");
    picture("exile_none", "Leaving: 0 jianghun +0 souls Back Dismiss (grey)");
    EXPECT_FALSE(window.get("btnExile").enabled());
    pilot.tap("TextButton_C");
    pilot.tap("TextButton_A");
    pilot.tap("TextButton_C");  // they go behind the others, and none is listed twice
    picture("exile",
            "Level 30 no Jonas Quill lieren Level 20 no Otto Birch … Leaving: 6 jianghun +660 souls");
    EXPECT_EQ(window.textOf("lblExileGenCount"), phrase("KV_EXILE_EXILE_COUNT", 6));
    // Each tap takes one out of the list, and the next one moves into his place. The second tap of a quick
    // pair must not take that one, too.
    const engine::Rect tiles = window.get("ScrollView_jiang").screenFrame();
    // A point 60 to the right of and 60 below the upper left corner lies in the first tile,
    // whoever stands there. A tap by name would not show what happens when the tiles move up.
    const engine::Vec2 first{tiles.x + 60, tiles.top() - 60};
    // Each round is one quick pair of taps, 0.15 seconds apart, and takes out one general: 6
    // become 5, 4, 3 and 2. The half second at the end lets the next round count as a new tap.
    for (const int left : {5, 4, 3, 2}) {
        pilot.tap(first);
        pilot.wait(0.15f);
        pilot.tap(first);
        EXPECT_EQ(window.textOf("lblExileGenCount"), phrase("KV_EXILE_EXILE_COUNT", left));
        pilot.wait(0.5f);
    }
    // The A generals stood in front and were taken out first, so two of quality C remain, worth 40
    // souls together.
    picture("exile_some_stay", "Leaving: 2 jianghun +40 souls");
    pilot.tap("btnExile");
    picture("exile_question", "Quality C: 2. They leave for good. You gain 40 souls.");
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceGeneralFree"), 1);

    const int souls = GeneralData->souls();
    // An answer without a result set accepts the dismissal. Two of 13 generals go, 1800 souls
    // become 1840, and the panel has to drop them from its own list.
    server.send(pb::SseGeneralFree());
    EXPECT_EQ(window.textOf("lblExileGenCount"), phrase("KV_EXILE_EXILE_COUNT", 0));
    EXPECT_GT(GeneralData->souls(), souls);
    // Going back has to bring out the hidden list, with the new numbers in its head.
    pilot.tap("btnBack");
    pilot.wait(0.5f);
    picture("fewer", "Generals: 11/16 jianghun Souls: 1840");
    EXPECT_TRUE(window.get("TextButton").visible());
}

}  // namespace
}  // namespace korvalt
