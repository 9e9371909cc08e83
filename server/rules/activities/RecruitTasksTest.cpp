#include "protocol/activity.pb.h"
#include "server/rules/Affairs.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

constexpr int day = 86'400;

TEST_F(RulesTest, RewardRecruitsOfTheDay) {
    const auto take = [&](int task) {
        pb::SceActivityRecruitTake request;
        request.set_id(task);
        return ask(request);
    };
    world.open(player.now() - 3 * day);
    EXPECT_EQ(take(1), Refusal::Impossible);
    countDeed(player, Deed::Recruiting);
    const int gifts = player.prop().prop_size();
    EXPECT_EQ(take(1), none);
    EXPECT_GT(player.prop().prop_size(), gifts);
    EXPECT_EQ(take(1), Refusal::Impossible) << "once a day";
    EXPECT_EQ(take(2), Refusal::Impossible) << "more to recruit";
    pass(day);
    EXPECT_EQ(take(1), Refusal::Impossible) << "each day begins anew";
    pass(4 * day);
    countDeed(player, Deed::Recruiting);
    EXPECT_EQ(take(1), Refusal::ActivityOver);
}

}  // namespace
}  // namespace korvalt::server
