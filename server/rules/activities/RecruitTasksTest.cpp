/*
 * Tests that a gift for recruiting can be taken when its goal is reached, once a day, and not
 * after the activity has ended.
 */
#include "protocol/activity.pb.h"
#include "server/rules/Affairs.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

TEST_F(RulesTest, RewardRecruitsOfTheDay) {
    const auto take = [&](int task) {
        pb::SceActivityRecruitTake request;
        request.set_id(task);
        return ask(request);
    };
    beOnDay(3);
    EXPECT_EQ(take(1), Refusal::Impossible);
    countDeed(player, Deed::Recruiting);
    // This counts entries, not amounts, so the gift must bring an item that the player has none of
    // yet.
    const int gifts = player.prop().prop_size();
    EXPECT_EQ(take(1), none);
    EXPECT_GT(player.prop().prop_size(), gifts);
    EXPECT_EQ(take(1), Refusal::Impossible) << "once a day";
    EXPECT_EQ(take(2), Refusal::Impossible) << "more to recruit";
    passDays(1);
    EXPECT_EQ(take(1), Refusal::Impossible) << "each day begins anew";
    passDays(4);
    countDeed(player, Deed::Recruiting);
    EXPECT_EQ(take(1), Refusal::ActivityOver);
}

}  // namespace
}  // namespace korvalt::server
