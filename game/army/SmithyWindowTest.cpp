/*
 * Checks the forge window on each screen: what can be chosen and ordered, what the queue shows,
 * and when a kind opens. The tests change the lord's soldiers, resources or buildings and pass the
 * change on with tell, often while the window is already open, so they cover its refresh as well
 * as its first drawing.
 */
#include "game/army/SmithyWindow.h"

#include "game/testing/LordTest.h"
#include "protocol/army.pb.h"

namespace korvalt {
namespace {

class SmithyWindowTest : public OnAllScreens<LordTest> {
protected:
    SmithyWindowTest() : OnAllScreens("smithy") {}

    // Expects Bowmen in the first idle entry; otherwise the assertion leaves the helper before it
    // changes another kind.
    void haveBowmen(int number) {
        auto& soldiers = *lord.mutable_soilder()->mutable_idle(0);
        ASSERT_EQ(soldiers.index(), 10001);
        soldiers.set_num(number);
        tell(lord.soilder());
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, SmithyWindowTest, allScreens(), screenName);

TEST_P(SmithyWindowTest, MakesBetterSoldiersOfThoseWhoAreThere) {
    // With no upgrade under way, the queue page at the end shows nobody.
    lord.mutable_soilder()->clear_upgrade();
    haveBowmen(30);
    const auto& window = open<SmithyWindow>({.tab = 2});
    picture("kinds",
            "bing_10002 Longbowman Off duty: 250 time 00:03 info down bing_20002 Swordsman Off duty: 500");
    pilot.tap(window.getFirstToggleBtn());
    picture("choice",
            "attack 38 +3.6 life 120 +9 … bing_10001 Bowman off duty 1 30 yes food_small Food 14 1.25M yes");
    pilot.type("soilderNum", "99\n");
    EXPECT_EQ(window.textOf("soilderNum"), "30") << "there are no more";

    // The limit falls from 30 to 12 and takes the chosen number with it.
    haveBowmen(12);
    EXPECT_EQ(window.textOf("soilderNum"), "12") << "his choice stays open, within what is left";
    haveBowmen(0);
    EXPECT_FALSE(window.getFirstUpgradeBtn()->enabled());
    haveBowmen(12);
    pilot.type("soilderNum", "10\n");
    // At 14 each, ten soldiers need 140 wood, more than the 100 there is, while the five chosen
    // later need only 70.
    for (auto& resource : *lord.mutable_resource()->mutable_res()) resource.set_base(100);
    tell(lord.resource());
    EXPECT_FALSE(window.getFirstUpgradeBtn()->enabled()) << "ten soldiers cost more than he has";
    picture(
        "poor",
        "Bowman off duty 10 12 yes food_small Food 140 110 no wood_small Wood 140 100 no … Upgrade (grey)");
    pilot.type("soilderNum", "5\n");

    pilot.tap("anniu2");
    EXPECT_EQ(asked("SceSoilderUpgrade"), 1);
    pilot.wait(0.5f);
    EXPECT_EQ(window.tab(), 3);
    picture("nobody");
}

TEST_P(SmithyWindowTest, ShowsWhatIsUnderWay) {
    const auto& window = open<SmithyWindow>({.tab = 3});
    picture("queue", "Swordsman x40 23% 01:10 info Stop Speed up gem_small 2");
    EXPECT_EQ(window.textOf("jindutiao/Label"), "01:10");
    pilot.tap("cancelBtn");
    picture("cancel", "part of what it cost comes back.");
    pilot.tap("queding");
    EXPECT_EQ(asked("SceSoilderCancelUpgrade"), 1);
}

TEST_P(SmithyWindowTest, OpensWhatTheHigherBarracksKnow) {
    // Sets the levels of the first barracks, the second barracks and the forge, and passes them
    // on.
    const auto levels = [&](int barracks, int barracks2, int forge) {
        lord.mutable_city()->mutable_construction(2)->set_level(barracks);
        lord.mutable_city()->mutable_construction(3)->set_level(barracks2);
        lord.mutable_city()->mutable_construction(5)->set_level(forge);
        tell(lord.city());
    };
    const auto& window = open<SmithyWindow>({.tab = 2});
    levels(2, 5, 1);
    EXPECT_TRUE(window.getFirstToggleBtn()->enabled());
    // One level less in the second barracks is enough to close the first row.
    levels(2, 4, 1);
    EXPECT_FALSE(window.getFirstToggleBtn()->enabled());
    picture("locked", "Swordsman Off duty: 500 locked Opens at barracks level 6");
    // The barracks are high enough here, so only the forge at level 0 can be the reason.
    levels(9, 9, 0);
    EXPECT_FALSE(window.getFirstToggleBtn()->enabled()) << "without a forge";
    EXPECT_EQ(window.textOf("info"), phrase("KV_SMITHY_NOT_BUILT"));
}

}  // namespace
}  // namespace korvalt
