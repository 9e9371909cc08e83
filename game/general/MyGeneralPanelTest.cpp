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
        Answer answer;
        answer.set_result(1);
        server.send(answer);
        pilot.wait(0.1f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, MyGeneralPanelTest, allScreens(), screenName);

TEST_P(MyGeneralPanelTest, ShowsWhatEachIsDoing) {
    auto& generals = *lord.mutable_general();
    generals.mutable_general(0)->set_marchid(1);
    generals.mutable_general(1)->set_marchid(5);
    send(1, pb::SseMarch::Defend);
    send(5, pb::SseMarch::AttackResourceDig);
    tell();
    const View& window = show();
    picture("list");
    pilot.tap(&window.get("toggleBtn"));
    pilot.wait(0.5f);
    EXPECT_FALSE(window.get("btnLayoff").enabled());

    lord.mutable_march()->clear_march();
    tell(lord.march());
    EXPECT_TRUE(window.get("btnLayoff").enabled()) << "no march has him, whatever his entry says";

    generals.clear_general();
    tell(lord.general());
    picture("nobody");
}

TEST_P(MyGeneralPanelTest, TeachesAGeneral) {
    auto& items = *lord.mutable_prop();
    for (auto& item : *items.mutable_prop())
        if (item.index() == 20006) item.set_num(0);
    tell();
    show();
    pilot.tap("toggleBtn");
    picture("detail");
    pilot.tap("zhaomu");
    picture("lessons");
    pilot.tap("btnBuyUse");
    EXPECT_EQ(asked("SceGeneralUseExpProp"), 1);
    EXPECT_FALSE(pilot.get<Widget>("btnBuyUse").enabled()) << "until the answer has come";
    refuse<pb::SseGeneralUseExpProp>();
    EXPECT_TRUE(pilot.get<Widget>("btnBuyUse").enabled());
}

TEST_P(MyGeneralPanelTest, DressesAGeneral) {
    const View& window = show();
    pilot.tap(&window.get("toggleBtn"));
    picture("dressed");
    pilot.tap("zhuangbei1");
    picture("worn");
    pilot.tap("close_btn");
    pilot.wait(0.5f);
    pilot.tap("maxBattle_btn");
    EXPECT_EQ(asked("SceEquipmentQuickChange"), 1);
    EXPECT_FALSE(window.get("maxBattle_btn").enabled());
    pilot.tap("zhuangbei4");
    picture("choice");
    pilot.tap("ScrollView/equip_item");
    pilot.wait(0.5f);
    pilot.tap("enhance2_btn");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceEquipmentPutOn"), 1);
    EXPECT_TRUE(pilot.sees("maxBattle_btn"));
}

TEST_P(MyGeneralPanelTest, DismissesOne) {
    const View& window = show();
    pilot.tap("toggleBtn");
    pilot.wait(0.5f);
    pilot.tap("btnLayoff");
    picture("dismiss");
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceGeneralFree"), 1);
    EXPECT_FALSE(window.get("btnLayoff").enabled());
    refuse<pb::SseGeneralFree>();
    EXPECT_TRUE(window.get("btnLayoff").enabled());
}

TEST_P(MyGeneralPanelTest, DismissesMany) {
    const View& window = show();
    pilot.tap("TextButton");
    picture("exile_none");
    EXPECT_FALSE(window.get("btnExile").enabled());
    pilot.tap("TextButton_C");
    pilot.tap("TextButton_A");
    pilot.tap("TextButton_C");  // they go behind the others, and none is listed twice
    picture("exile");
    EXPECT_EQ(window.textOf("lblExileGenCount"), phrase("KV_EXILE_EXILE_COUNT", 6));
    // Each tap takes one out of the list, and the next one moves into his place. The second tap of a quick
    // pair must not take that one, too.
    const engine::Rect tiles = window.get("ScrollView_jiang").screenFrame();
    const engine::Vec2 first{tiles.x + 60, tiles.top() - 60};
    for (const int left : {5, 4, 3, 2}) {
        pilot.tap(first);
        pilot.wait(0.15f);
        pilot.tap(first);
        EXPECT_EQ(window.textOf("lblExileGenCount"), phrase("KV_EXILE_EXILE_COUNT", left));
        pilot.wait(0.5f);
    }
    picture("exile_some_stay");
    pilot.tap("btnExile");
    picture("exile_question");
    pilot.tap("queding");
    pilot.wait(0.5f);
    EXPECT_EQ(asked("SceGeneralFree"), 1);

    const int souls = GeneralData->souls();
    server.send(pb::SseGeneralFree());
    EXPECT_EQ(window.textOf("lblExileGenCount"), phrase("KV_EXILE_EXILE_COUNT", 0));
    EXPECT_GT(GeneralData->souls(), souls);
    pilot.tap("btnBack");
    pilot.wait(0.5f);
    picture("fewer");
    EXPECT_TRUE(window.get("TextButton").visible());
}

}  // namespace
}  // namespace korvalt
