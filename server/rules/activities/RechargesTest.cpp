/*
 * Tests the gifts for bought gems: one meal a day, and a share of the gems back after three days
 * in a row. Purchases are made by reporting the Recharging deed, and the clock is moved to see
 * what a new day does to the meal on offer and to the marathon.
 */
#include "server/rules/Affairs.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

TEST_F(RulesTest, TheGemsOfADayPayForOneMeal) {
    const auto take = [&](int meal) {
        pb::SceActivityDayFirstPayTake request;
        request.set_id(meal);
        return ask(request);
    };
    const auto recharge = [&](int gems) {
        countDeed(player, Deed::Recharging, gems);
        // No time passes, but the standing rules run, and one of them sets the meal on offer.
        pass(0);
        return player.meal().id();
    };
    beOnDay(3);
    EXPECT_EQ(recharge(49), 0);
    EXPECT_EQ(recharge(1), 10001);
    EXPECT_EQ(recharge(250), 10002) << "more of them, a better meal";
    // With 49 + 1 + 250 = 300 gems only the best meal is on offer, so the smaller one can't be
    // taken any more.
    EXPECT_EQ(take(10001), Refusal::Impossible);
    const int energy = player.energy().energy();
    EXPECT_EQ(take(10002), none);
    EXPECT_EQ(player.energy().energy(), energy + 10);
    EXPECT_EQ(recharge(1000), 0) << "one a day";
    passDays(1);
    EXPECT_EQ(recharge(50), 10001);
    passDays(1);
    EXPECT_EQ(player.meal().id(), 0) << "what isn't taken is gone";
}

TEST_F(RulesTest, ThreeDaysRunningBringSomeGemsBack) {
    const auto back = [&] {
        int gems = 0;
        // Adds up all letters, as each purchase on the last day may send one.
        for (const pb::PB_Mail& letter : player.letter())
            if (letter.systemtext().title().dickey().starts_with("KV_LETTER_MARATHON"))
                gems += letter.systemtext().item(0).num();
        return gems;
    };
    beOnDay(33);
    countDeed(player, Deed::Recharging, 100);
    passDays(1);
    countDeed(player, Deed::Recharging, 50);
    EXPECT_EQ(player.marathon().gem(1), 50);
    passDays(1);
    EXPECT_EQ(back(), 0);
    countDeed(player, Deed::Recharging, 50);
    // 100 + 50 + 50 = 200 gems, of which 20 percent are 40. The next 100 make it 60 in all, so the
    // second letter brings only 20.
    EXPECT_EQ(back(), 40);
    countDeed(player, Deed::Recharging, 100);
    EXPECT_EQ(back(), 60) << "the rest of the last day counts too";
    passDays(1);
    EXPECT_TRUE(player.marathon().bover());
    countDeed(player, Deed::Recharging, 100);
    EXPECT_EQ(back(), 60);
}

TEST_F(RulesTest, AMissedDayEndsTheMarathon) {
    const struct {
        int daysGone;
        std::vector<int> gems;
        bool isOver;
    } cases[] = {{0, {0, 0, 0}, false},  {1, {0, 0, 0}, true},   {1, {100, 0, 0}, false},
                 {2, {100, 0, 0}, true}, {2, {0, 100, 0}, true}, {2, {100, 50, 0}, false}};
    for (const auto& [daysGone, gems, isOver] : cases) {
        // Set before the clock moves, so that the rule judges these gems on the new day. A zero
        // counts as missed only for days already gone, not for today.
        player.mutable_marathon()->mutable_gem()->Assign(gems.begin(), gems.end());
        beOnDay(33 + daysGone);
        EXPECT_EQ(player.marathon().bover(), isOver) << daysGone << testing::PrintToString(gems);
    }
}

}  // namespace
}  // namespace korvalt::server
