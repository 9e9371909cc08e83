/*
 * Buys packages for a test player and checks his gems, items, history and VIP level. Most
 * purchases go through the client's request, while some call givePackage directly, as a store's
 * report of a payment would. The sums are spelled out, starting from the 50 gems of a new player.
 */
#include "server/rules/Purchases.h"

#include "server/Lists.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class PurchasesTest : public RulesTest {
protected:
    Refusal buy(int package) {
        pb::SceClientUserPayCheck request;
        request.set_payid(package);
        return ask(request);
    }
};

TEST_F(PurchasesTest, EachSizeOfGemsComesOnceWithMoreForNothing) {
    EXPECT_EQ(player.first_pay().status(), 0);
    EXPECT_EQ(buy(20002), Refusal::Impossible) << "only under the id of the regular one";
    EXPECT_EQ(buy(10002), none);
    // The 50 gems he had, 150 paid for and 150 as the limited gift.
    EXPECT_EQ(player.user().gem(), 50 + 150 + 150);
    EXPECT_EQ(player.vip().totalbuy(), 150);
    EXPECT_EQ(player.vip().level(), 2);
    EXPECT_EQ(player.first_pay().status(), 1);
    EXPECT_EQ(buy(10002), none);
    // The second time the regular row applies, with a gift of just 10.
    EXPECT_EQ(player.user().gem(), 350 + 150 + 10);
    EXPECT_EQ(buy(10001), none);
    // Three purchases leave two entries, since each size is noted once.
    EXPECT_EQ(player.limit_pay().payhistory_size(), 2);
    EXPECT_EQ(player.limit_pay().payhistory(0), 20002);
    EXPECT_EQ(player.limit_pay().payhistory(1), 20001);
}

TEST_F(PurchasesTest, PacksBringWhatTheyHold) {
    beOnDay(12);  // bundles are sold later than others
    EXPECT_EQ(buy(40001), none);
    EXPECT_EQ(count(player.prop().prop(), 15001), 3);
    EXPECT_EQ(count(player.prop().prop(), 12003), 1);
    EXPECT_EQ(player.user().gem(), 50);
    // The direct call skips the check whether the pack is on offer.
    givePackage(player, 30001);
    EXPECT_EQ(player.user().gem(), 100);
    // Gems that come in a pack count as bought too.
    EXPECT_EQ(player.vip().totalbuy(), 50);
}

TEST_F(PurchasesTest, StoresReportThemselvesWhatIsPaid) {
    player.set_store("PP");
    // The request is accepted but brings nothing yet.
    EXPECT_EQ(buy(10002), none);
    EXPECT_EQ(player.user().gem(), 50);
    givePackage(player, 10002);
    EXPECT_EQ(player.user().gem(), 350);
}

TEST_F(PurchasesTest, TheFirstOneIsRewardedAndThenEachVipLevel) {
    const auto takeVip = [&](int reward) {
        pb::SceActivityVipRewardTake request;
        request.set_rewardid(reward);
        return ask(request);
    };
    EXPECT_EQ(ask(pb::SceActivityFirstPayTake()), Refusal::Impossible);
    EXPECT_EQ(buy(10002), none);
    // Refused although the level would do, because the first reward hasn't been taken.
    EXPECT_EQ(takeVip(20001), Refusal::Impossible);
    EXPECT_EQ(ask(pb::SceActivityFirstPayTake()), none);
    EXPECT_EQ(ask(pb::SceActivityFirstPayTake()), Refusal::Impossible);
    EXPECT_EQ(player.user().gem(), 350 + 100);
    EXPECT_EQ(player.first_pay().status(), 2);

    EXPECT_EQ(takeVip(20002), Refusal::Impossible) << "one after the other";
    EXPECT_EQ(takeVip(20001), none);
    EXPECT_EQ(player.user().gem(), 450 + 20);
    // One purchase has led to stored level 2, which covers reward 1 but not reward 2.
    EXPECT_EQ(takeVip(20002), Refusal::Vip);
    player.mutable_vip()->set_level(15);
    for (int reward = 20002; reward <= 20014; ++reward) EXPECT_EQ(takeVip(reward), none);
    // The refusal is Impossible and not Vip, which shows that the table ends at 20014.
    EXPECT_EQ(takeVip(20015), Refusal::Impossible);
}

}  // namespace
}  // namespace korvalt::server
