/*
 * Opens the alliance window at its third tab and checks the buildings, the gifts and their limits.
 * The first test follows gifts of food from the opened row into ContributeWindow, with the
 * server's messages told by hand. The second changes the levels of the hall and the technologies
 * to see when a building is complete or locked.
 */
#include "game/testing/LordTest.h"
#include "game/union/ContributeWindow.h"
#include "game/union/UnionJoinAfter.h"

namespace korvalt {
namespace {

using pb::SceUnionContribute;

class UnionCityPanelTest : public OnAllScreens<LordTest> {
protected:
    UnionCityPanelTest() : OnAllScreens("alliance_city") { pilot.wait(0.5f); }

    // The server has taken so many gifts of food today.
    void give(int gifts) {
        // Takes the total of the day, not a further number. Without the clearing, each call would
        // add another entry for food.
        lord.mutable_alliance()->clear_contributenum();
        auto& food = *lord.mutable_alliance()->add_contributenum();
        food.set_type(SceUnionContribute::Food);
        food.set_contributenum(gifts);
        tell(lord.alliance());
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, UnionCityPanelTest, allScreens(), screenName);

TEST_P(UnionCityPanelTest, RisesByGifts) {
    const auto& window = open<UnionJoinAfter>({.tab = 3});
    picture("buildings",
            "Alliance Hall Level 5 Progress 20% 3600/18,000 down lianmeng_1 Common Targets Level 4 Progress "
            "9% 90/1000 … 3 Members");
    EXPECT_EQ(window.textOf("d_lianmeng_juanxian/jindu/shuzi"), "3600/18,000");
    // Two gifts are told before the row is opened. Food therefore costs 10K, while wood, of which
    // nothing was given, still costs 1000.
    give(2);
    pilot.tap(&window.get("d_lianmeng_juanxian"));
    picture("hall",
            "Each level makes room for three more members, … food_small 10K 1.25M +30 +15 Donate wood_small "
            "1000 1.25M +10 +5");
    EXPECT_EQ(window.textOf("cailiao_1/questText"), "10K");
    EXPECT_EQ(window.textOf("cailiao_2/questText"), "1000");
    pilot.tap("cailiao_1/JuanXian");
    picture("gift",
            "Food: donated today 2/6 Rewards Progress +30 Prestige +15 food Costs 10K You have 1.25M Donate "
            "Rewards Progress +90 Prestige +60 gem Costs 30 You have 12.3K");

    pilot.tap("Panel_1/TextButton_juanxian");
    // The window stays open after a gift, so this reference serves for the rest of the test.
    const Dialog& gift = *DialogManager->find<ContributeWindow>();
    EXPECT_FALSE(gift.get("Panel_1/TextButton_juanxian").enabled() ||
                 gift.get("Panel_2/TextButton_juanxian").enabled())
        << "until the answer has come";
    EXPECT_EQ(asked("SceUnionContribute"), 1);
    // The answer to the gift carries no data here. The new count and the gems are told separately
    // below, as the prices depend on them.
    server.send(pb::SseUnionContribute());
    // One gem less than the third gift costs. The 30K food for it is still there, so only the way
    // with gems must be disabled.
    lord.mutable_user()->set_gem(49);
    tell(lord.user());
    give(3);
    EXPECT_TRUE(gift.get("Panel_1/TextButton_juanxian").enabled());
    EXPECT_FALSE(gift.get("Panel_2/TextButton_juanxian").enabled()) << "it costs 50 gems";
    picture("thanks",
            "Food: donated today 3/6 Rewards Progress +45 Prestige +22 food Costs 30K … gem Costs 50 You "
            "have 49 Donate (grey)");
    // Six of six is the day's limit. It disables the button in the row as well as the one in the
    // window, although there is plenty of food left.
    give(6);
    picture("last_gift", "Food: donated today 6/6 Rewards Progress +100 Prestige +50 … Donate (grey)");
    EXPECT_FALSE(window.get("cailiao_1/JuanXian").enabled()) << "enough food";
    EXPECT_FALSE(gift.get("Panel_1/TextButton_juanxian").enabled());
    pilot.tap("box/Button");
    picture("rules");
}

TEST_P(UnionCityPanelTest, KeepsClosedWhatTheHallDoesNotAllow) {
    auto& city = *lord.mutable_alliance_city();
    // Hall level 10 and technology level 20 are the highest, so they show a full bar and no
    // numbers. Level 19 is one below and still counts: 90 of 4000 is shown as 2%.
    city.set_level(10);
    city.mutable_tech(0)->set_level(20);
    city.mutable_tech(1)->set_level(19);
    tell(city);
    const auto& window = open<UnionJoinAfter>({.tab = 3});
    picture("complete",
            "Alliance Hall Level 10 Progress 100% Highest level down lianmeng_1 Common Targets Level 20 "
            "Progress 100% Highest level down lianmeng_2 Nimble Ranks Level 19 Progress 2% 90/4000");
    pilot.tap(&window.get("d_lianmeng_juanxian"));
    pilot.wait(0.5f);
    EXPECT_FALSE(window.get("cailiao_1/JuanXian").enabled()) << "the hall is complete";
    // Taps the same row again to undo the first tap before the levels change.
    pilot.tap(&window.get("d_lianmeng_juanxian"));
    // The hall is now too low for a technology of level 4, which stays locked until hall level 3.
    // Padded Coats, at level 1, can still rise and keeps its bar, so the lock is decided for each
    // building.
    city.set_level(2);
    city.mutable_tech(0)->set_level(4);
    tell(city);
    picture("closed",
            "Common Targets Level 4 locked Rises further with hall level 3 … Padded Coats Level 1 Progress "
            "23% 90/400");
    EXPECT_TRUE(pilot.sees("closed"));
}

}  // namespace
}  // namespace korvalt
