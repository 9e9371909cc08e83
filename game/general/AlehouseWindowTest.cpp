/*
 * Tests the tavern against a server that the fixture plays: join() sends the answer to a
 * recruitment, and holdFree() sets how many free ones are left. The tests follow the ways to pay
 * from free to card to gems, then the card that shows who joined, and the exchange for souls.
 * Requests are counted from the start of a test, so each expected number includes the ones before
 * it.
 */
#include "game/general/AlehouseWindow.h"

#include "engine/Label.h"
#include "game/general/ExchangePanel.h"
#include "game/general/ObtainGeneralPanel.h"
#include "game/testing/LordTest.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

using testing::HasSubstr;

class AlehouseWindowTest : public OnAllScreens<LordTest> {
protected:
    AlehouseWindowTest() : OnAllScreens("tavern") {}

    // The server's answer to a recruitment, and then the change.
    void join(const General& general, int result = 0) {
        pb::SseGeneralRecruit answer;
        answer.set_result(result);
        answer.set_tagid(0);
        answer.set_typeid_(general.typeId);
        answer.set_nameid(general.nameId);
        answer.set_slevel(general.stars);
        answer.set_scombine(general.doubles);
        server.send(answer);
        if (result == 0) tell(lord.general());
    }
    void holdFree(int number) {
        auto& refresh = *lord.mutable_general()->mutable_refresh();
        for (int i = 0; i < GeneralModel::tiers; ++i) {
            refresh.set_freenum(i, number);
            // Starts the clock of each tier at the server's present time, so that the wait for
            // another free one begins anew and none falls due in the middle of a test.
            refresh.set_starttime(i, static_cast<int>(ServerTimeData->serverNowTimeS()));
        }
        tell(lord.general());
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, AlehouseWindowTest, allScreens(), screenName);

TEST_P(AlehouseWindowTest, FindsGeneralsForNothingForACardOrForGems) {
    open<AlehouseWindow>({.tab = 3});
    picture("explanation");
    const auto& window = open<AlehouseWindow>({.tab = 1});
    picture("recruit",
            "Souls: 1800 … Free: 3 of 3 zhaomuka_1 7 Village Notice saves gems Free … Free: 0 of 1 Next in "
            "119:59:59 zhaomuka_3 9 Royal Letter saves gems Recruit");

    // A result other than 0 brings no card and changes nothing that the player has, but it ends
    // the order. Without it the button would stay disabled and the next tap would do nothing.
    const auto refuse = [this] {
        join({}, 6006);
        pilot.wait(0.5f);
    };
    holdFree(1);
    pilot.tap("item2/btnZhaomu");
    EXPECT_THAT(server.said, HasSubstr("type: Free position: M"));
    EXPECT_FALSE(window.getSecondRecruit()->enabled()) << "until the answer has come";
    refuse();
    EXPECT_FALSE(DialogManager->find<ObtainGeneralPanel>());

    holdFree(0);
    // One request has gone out for the free recruitment, so the count is 1 before the first
    // confirmation and 2 before the second. It is checked between the tap and agree() to show that
    // the tap alone sends nothing, and the second round shows that the question is asked each
    // time.
    for (const int before : {1, 2}) {
        pilot.tap("item2/btnZhaomu");
        EXPECT_EQ(asked("SceGeneralRecruit"), before) << "using a card needs a confirmation";
        picture("card", "Recruit for a Town Crier? It takes one of them. You have 8.");
        agree();
        EXPECT_THAT(server.said, HasSubstr("type: Prop position: M"));
        refuse();
    }

    // With neither free ones nor cards left, the same buttons now ask for gems.
    lord.mutable_prop()->clear_prop();
    tell(lord.prop());
    picture(
        "gems",
        "Free: 0 of 3 … zhaomuka_1 0 … Recruit gem_small 20 … Recruit gem_small 100 … Recruit gem_small 300");
    pilot.tap("item3/btnZhaomu");
    agree();
    EXPECT_THAT(server.said, HasSubstr("type: Gem position: H"));
    refuse();

    // 3 gems don't reach the 300 that this tier costs, so a box opens but no request follows. The
    // count stays at the four made above: one free, two by card and one for gems.
    lord.mutable_user()->set_gem(3);
    tell(lord.user());
    pilot.tap("item3/btnZhaomu");
    EXPECT_TRUE(AlertMsg->openBox()) << "it offers to pay with gems";
    EXPECT_EQ(asked("SceGeneralRecruit"), 4);
}

TEST_P(AlehouseWindowTest, TellsWhenGeneralsHaveNoRoom) {
    // Fills the list with copies of the first general. Each gets an id of 100000 plus the new size
    // of the list, so the sixth becomes 100006 and no two copies share one.
    while (lord.general().general_size() < UserData->mostGenerals()) {
        auto& another = *lord.mutable_general()->add_general();
        another = lord.general().general(0);
        another.set_id(100'000 + lord.general().general_size());
    }
    tell(lord.general());
    open<AlehouseWindow>({.tab = 1});
    pilot.wait(0.5f);
    // This tier still has free recruitments, so it is the lack of room alone that keeps the
    // request back.
    pilot.tap("item1/btnZhaomu");
    EXPECT_EQ(asked("SceGeneralRecruit"), 0);
}

TEST_P(AlehouseWindowTest, TurnsOverTheCardOfWhoeverHasJoined) {
    // For each general, best names the attribute whose place the mark must share, and below the
    // one panel of three that may be visible. The first has Strength 28 against 20, 8 and 24, so
    // his mark stands at liliang.
    const struct {
        General general;
        const char *best, *below, *words = "…";
    } cases[] = {
        {{.typeId = 20005, .nameId = 20005},
         "liliang",
         "Panel_1",
         "Rolf Penny Strength 28 Agility 20 Intelligence 8 Endurance 24 Squad bonus 10"},
        {{.typeId = 20007, .nameId = 20007}, "minjie", "Panel_1"},
        {{.typeId = 30009, .nameId = 30009}, "zhili", "Panel_1"},
        {{.typeId = 30003, .nameId = 30003}, "liliang", "Panel_1"},  // all attributes are equal
        {{.typeId = 20002, .nameId = 20002, .stars = 4, .doubles = 1},
         "zhili",
         "Panel_3",
         "pinzhis Tobias Rook … star1 4 Next star 1 / 3"},
        {{.typeId = 20001, .nameId = 20001, .stars = 7},
         "liliang",
         "Panel_4",
         "pinzhiss Garran Oakhart … and now better: Stars star1 2"},
        {{.typeId = 30001, .nameId = 30001, .stars = 10, .doubles = 2}, "minjie", "Panel_4"},
    };
    auto& window = open<AlehouseWindow>({.tab = 1});
    pilot.wait(0.5f);
    for (const auto& row : cases) {
        // The card of the previous case is still open here, and the new one has to take its place.
        join(row.general);
        pilot.wait(1.5f);
        const auto* card = DialogManager->find<ObtainGeneralPanel>();
        ASSERT_TRUE(card);
        const std::string quality = row.general.quality();
        pictureNow("card_" + quality, row.words);
        EXPECT_EQ(card->get("best").position(), card->get(row.best).position());
        for (const char* value : {"ll", "mj", "zl", "nl"}) {
            const auto& number = card->get<engine::Label>("Label_liliang_" + std::string(value));
            // A label whose laid-out size differs from that of its style was made smaller to fit,
            // so equal sizes show that the number has enough room.
            EXPECT_EQ(number.layout().size, number.style().size) << number.text() << " has shrunk";
        }
        for (const char* panel : {"Panel_1", "Panel_3", "Panel_4"})
            EXPECT_EQ(card->get(panel).visible(), panel == std::string(row.below)) << panel;
    }
    // Seven cards have been shown by now, and a single tap must leave none, which proves that they
    // didn't pile up.
    pilot.tap(engine::Vec2{320, 300});
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<ObtainGeneralPanel>()) << "one at a time";

    // The window is closed right after the answer, without a wait, so the card may still be
    // turning when preCloseCallback() has to take it down.
    join(cases[0].general);
    window.close();
    pilot.wait(1);
    EXPECT_FALSE(DialogManager->find<ObtainGeneralPanel>()) << "it closes with the window";
}

TEST_P(AlehouseWindowTest, GivesAGeneralForSouls) {
    open<AlehouseWindow>({.tab = 1});
    pilot.wait(0.5f);
    pilot.tap("btnExchange");
    pilot.wait(0.5f);
    const auto* panel = DialogManager->find<ExchangePanel>();
    // 899 and 900 lie on either side of the price, so only the second may enable the button.
    for (const int souls : {899, 900}) {
        lord.mutable_general()->mutable_refresh()->set_sprite(souls);
        tell(lord.general());
        EXPECT_EQ(panel->get("btnExchange").enabled(), souls == 900);
    }
    picture("exchange", "One general: 900 souls jianghun Souls: 900 Recruit a general");
    pilot.tap("panel_3/btnExchange");
    EXPECT_THAT(server.said, HasSubstr("type: Sprite"));
    // No new number of souls has been told since the tap, so the model still holds 900; the button
    // must be grey because of the order under way.
    EXPECT_FALSE(panel->get("btnExchange").enabled()) << "souls are paid once";
}

}  // namespace
}  // namespace korvalt
