/*
 * Tests what a player may buy and when, by sending a pay check and reading the refusal. In these
 * tests an accepted check also counts as the purchase, so a second one for the same pack or bundle
 * is refused. The test clock leads through the days of an offer, and the gems or the bag show what
 * a purchase has brought.
 */
#include "server/rules/activities/Packages.h"

#include "base/Dates.h"
#include "base/GameData.h"
#include "base/ItemId.h"
#include "base/Packages.h"
#include "server/Lists.h"
#include "server/rules/Lord.h"
#include "server/rules/Purchases.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

class PackagesTest : public RulesTest {
protected:
    Refusal buy(int package) {
        pb::SceClientUserPayCheck request;
        request.set_payid(package);
        return ask(request);
    }
    int gems() const { return player.user().gem(); }
};

TEST_F(PackagesTest, AMonthCardBringsGemsOnThirtyDays) {
    const pb::ScePreferentCardUse take;
    world.open(player.now());
    EXPECT_EQ(ask(take), Refusal::ActivityOver) << "without a card";
    for (const int cards : {1, 2}) {
        pass(12 * 3600);  // not at midnight
        for (int i = 0; i < cards; ++i) EXPECT_EQ(buy(monthCard), none);
        const int before = gems();
        int days = 0;  // that of the purchase is the first
        // Each round takes the gift of one day, and the loop ends at the first day that refuses
        // it, so days is the number of gifts: monthCardDays for one card, twice that for two.
        for (; ask(take) == none; ++days) {
            EXPECT_EQ(ask(take), Refusal::Impossible) << "once a day";
            // Goes just to the end of the date, so that no day is skipped although the cards were
            // bought at some later hour.
            pass(static_cast<int>(endOfDate(dateNumber(player.now())) - player.now()));
        }
        EXPECT_EQ(days, cards * monthCardDays) << "one after the other";
        EXPECT_EQ(gems(), before + days * monthCardGems);
    }
}

TEST_F(PackagesTest, VipPacksComeOneAfterTheOther) {
    EXPECT_EQ(buy(vipPacks + 1), Refusal::ActivityOver) << "years after the region has opened";
    world.open(player.now());
    EXPECT_EQ(buy(vipPacks + 1), Refusal::Vip);
    raiseVip(player, 300);  // the player sees VIP 2
    EXPECT_EQ(buy(vipPacks + 2), Refusal::Impossible) << "the first comes first";
    EXPECT_EQ(buy(vipPacks + 1), none);
    EXPECT_EQ(buy(vipPacks + 1), Refusal::Impossible) << "once";
    EXPECT_EQ(buy(vipPacks + 2), none);
    // Puts the player at pack 14 without buying those between. The refusal is then ActivityOver,
    // where repeating the first pack gave Impossible.
    player.mutable_vip_pack()->set_lastpay(vipPacks + 14);
    EXPECT_EQ(buy(vipPacks + 14), Refusal::ActivityOver);
}

TEST_F(PackagesTest, WhoHasAllBundlesGetsAGift) {
    const pb::SceActivitySuperGroupBuyTake take;
    beOnDay(11);
    EXPECT_EQ(buy(firstBundle), Refusal::ActivityOver);
    passDays(1);
    EXPECT_EQ(buy(firstBundle), none);
    EXPECT_EQ(buy(firstBundle), Refusal::Impossible) << "once";
    EXPECT_EQ(buy(firstBundle + 1), none);
    EXPECT_EQ(ask(take), Refusal::Impossible);
    // Goes past the pay check, and must count towards the gift all the same.
    givePackage(player, firstBundle + 2);  // as a store reports it
    EXPECT_EQ(ask(take), none);
    EXPECT_EQ(ask(take), Refusal::Impossible);
    EXPECT_EQ(count(player.prop().prop(), ItemId::WarHorn), 1);
}

}  // namespace
}  // namespace korvalt::server
