/*
 * Plays buying, using and chest opening in the shop and the bag, with the test acting as the
 * server. show() opens the window, keep() sets the bag, and grant() answers a request and then
 * tells the new count. Between a tap and its grant the order is open and the button disabled, and
 * several tests look at just that moment. Requests are counted over the whole test, so the later
 * numbers include the earlier taps.
 */
#include "game/shop/ItemWindow.h"

#include <algorithm>

#include "base/ItemId.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "game/reward/OpenedChest.h"
#include "game/testing/LordTest.h"
#include "ui/ListPanel.h"

namespace korvalt {
namespace {

constexpr int horn = 10016, food = 11011, pumpkin = 60002;

class ItemWindowTest : public OnAllScreens<LordTest> {
protected:
    ItemWindowTest() : OnAllScreens("items") {}

    ItemWindow& show(const WindowTarget& target) {
        auto& window = open<ItemWindow>(target);
        pilot.wait(0.5f);
        return window;
    }
    // Sets the contents of the bag.
    void keep(const std::map<int, int>& items) { server.send(bag<pb::SseProp>(items)); }
    // The server grants what was asked, and tells how many there are now.
    template <class Answer>
    void grant(int item, int left) {
        // The answer goes first and the new count follows, which is the order that makes the
        // window wait a moment before it tells what a chest held.
        Answer answer;
        answer.set_index(item);
        server.send(answer);
        server.send(bag<pb::SsePropUpdate>({{item, left}}));
    }
    template <class Message>
    static Message bag(const std::map<int, int>& items) {
        // Serves both for the full bag and for an update with only the changed items, since both
        // messages have the same list of props.
        Message message;
        for (const auto& [item, number] : items) {
            auto& prop = *message.add_prop();
            prop.set_index(item);
            prop.set_num(number);
        }
        return message;
    }

    // Widgets of the first row.
    static constexpr const char *button = "d_wupin/btnOpt", *count = "d_wupin/count";
};

TEST_P(ItemWindowTest, SellsOneThingAtATime) {
    // The reference is used across several answers, so it also relies on refreshes keeping the
    // button of the first row.
    auto& buy = show({}).get<engine::Button>(button);
    picture("shop",
            "War Horn … Buy gem_small 30 xiaoxingliangshibao Small Pack of Food Gives 5000 food. Buy "
            "gold_small 10K zhongxingliangshibao");
    pilot.tap(&buy);
    picture("question", "It takes 30 of your gems.");
    // Opening the question must not send anything; the request goes out with the confirmation.
    EXPECT_EQ(asked("ScePropBuy"), 0);
    pilot.tap("queding");
    EXPECT_EQ(asked("ScePropBuy"), 1);
    EXPECT_FALSE(buy.enabled());
    grant<pb::SsePropBuy>(horn, 10);
    EXPECT_TRUE(buy.enabled());

    pilot.wait(0.5f);
    // With 3 gems against a price of 30 the purchase ends in a message, and the count of requests
    // stays at 1.
    lord.mutable_user()->set_gem(3);
    tell(lord.user());
    pilot.tap(&buy);
    picture("poor", "This costs 30 gems, and you have 3.");
    EXPECT_EQ(asked("ScePropBuy"), 1);
}

TEST_P(ItemWindowTest, UsesWhatIsInTheBag) {
    auto& window = show({.tab = ItemWindow::Bag});
    picture("bag",
            "item_10016 War Horn … You have: 9 Use xiaoxingliangshibao Small Pack of Food Gives 5000 food. "
            "You have: 5 Use zhongxingliangshibao");
    keep({{food, 2}, {pumpkin, 2}});
    // The first pass leaves one food after one request, the second leaves none after two. The
    // food's row then goes and the pumpkins move to the top, so the last count read is their 2.
    for (int left = 1; left >= 0; --left) {
        pilot.tap(&window.get(button));
        EXPECT_EQ(asked("ScePropUse"), 2 - left);
        EXPECT_FALSE(window.get(button).enabled());
        grant<pb::SsePropUse>(food, left);
        EXPECT_EQ(window.textOf(count), phrase("KV_CurrentCount") + (left > 0 ? "1" : "2"));
    }
    picture("used",
            "item_60002 Small Pumpkin Three make a lantern. You have: 2 Use … Small Pack of Food used");

    keep({{pumpkin, 2}});
    pilot.tap(&window.get(button));
    EXPECT_EQ(asked("ScePropUse"), 2) << "there are too few of them";
    keep({{15001, 1}});
    // An empty city message leaves no building work under way, which makes the hourglass useless.
    tell(pb::SseCity());
    pilot.tap(&window.get(button));
    EXPECT_EQ(asked("ScePropUse"), 2) << "an hourglass is useless while nothing is built";
    keep({});
    picture("empty", "Nothing here yet");
}

TEST_P(ItemWindowTest, EatsABreadAtEachSteadyTap) {
    constexpr int bread = 14001, taps = 6;
    const auto& window = show({.tab = ItemWindow::Bag});
    // Six taps 0.15 seconds apart count as one use, while six taps 0.65 seconds apart count as
    // six.
    for (const auto& [pause, eaten] : {std::pair(0.15f, 1), std::pair(0.65f, taps)}) {
        keep({{bread, 9}});
        // The pause keeps the last tap of the previous round from making the first one of this
        // round a double tap.
        pilot.wait(2);
        const auto before = asked("ScePropUse");
        for (int i = 0; i < taps; ++i) {
            pilot.tap(window.get(button).screenFrame().centre());
            // Each tap is answered, even an ignored one, so no open order disables the button and
            // the double-tap rule alone decides. The count left follows the requests: after one
            // use it is 9 - 1 = 8, however many taps follow.
            grant<pb::SsePropUse>(bread, 9 - static_cast<int>(asked("ScePropUse") - before));
            pilot.wait(pause);
        }
        EXPECT_EQ(asked("ScePropUse") - before, eaten) << pause;
    }
}

TEST_P(ItemWindowTest, OpensAtOneItem) {
    for (const auto& [tab, place] : {std::pair(ItemWindow::Shop, "page_1/ScrollView_xunlian"),
                                     std::pair(ItemWindow::Bag, "page_2/ScrollView_xunlian")}) {
        ItemWindow::openAt(tab, ItemId::SkillMedal);
        pilot.wait(0.5f);
        picture(tab == ItemWindow::Shop ? "medal_sold" : "medal_held",
                tab == ItemWindow::Shop ? "Skill Medal … Buy gem_small 10" : "Skill Medal … You have: 6");
        // The list is the last child of its place, and the cast throws if it is some other widget.
        const auto& list = dynamic_cast<ListPanel&>(*pilot.get<Widget>(place).children().back());
        const auto rows = list.rows();
        const auto medal = std::ranges::find(rows, phrase("Prop_name_40001"),
                                             [](const ListRow& row) { return row.textOf("name"); });
        // The iterator is used below, so the test has to stop here if the medal isn't in the list.
        ASSERT_NE(medal, rows.end());
        const engine::Rect row = medal->root().screenFrame(), all = list.screenFrame();
        // The whole row must lie inside the list, with one unit of tolerance at either edge for
        // rounding.
        EXPECT_TRUE(row.y >= all.y - 1 && row.top() <= all.top() + 1);
    }
}

TEST_P(ItemWindowTest, ShowsWhatAChestHeld) {
    constexpr int chest = 13003;
    auto& window = show({.tab = ItemWindow::Bag});
    keep({{chest, 1}});
    pilot.tap(&window.get(button));
    // Two lots of 88 gems make the 176 in the picture. They arrive before the answer and the other
    // find after it, so the window has to gather changes from both sides.
    lord.mutable_user()->set_gem(lord.user().gem() + 2 * 88);
    tell(lord.user());
    grant<pb::SsePropUse>(chest, 0);
    server.send(bag<pb::SsePropUpdate>({{50002, 1}}));
    // Longer than the 0.2 seconds that the window waits after the answer before it shows the
    // finds.
    pilot.wait(0.5f);
    ASSERT_TRUE(DialogManager->find<OpenedChest>());
    pilot.wait(3);
    picture("chest", "gem x176 zhaomuka_2 x1 You've found something!");
    EXPECT_EQ(pilot.get<engine::Label>("prizes/icon1/Label").text(), "x176");
    EXPECT_TRUE(pilot.sees("prizes/icon2"));
    EXPECT_FALSE(pilot.sees("prizes/icon3"));
}

INSTANTIATE_TEST_SUITE_P(Screens, ItemWindowTest, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
