/*
 * Hands out what is bought with money and the rewards that follow from buying. A request from the
 * client is checked first and leads to givePackage right away if the player has no app store.
 * givePackage chooses between the limited and the regular row, adds the gems, raises the VIP level
 * and unlocks the first reward. That reward has to be taken before those of the VIP levels, and
 * one status and one reward id keep track of both.
 */
#include "server/rules/Purchases.h"

#include <algorithm>

#include "base/Packages.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Packages.h"

namespace korvalt::server {

namespace {

// The numbers are stored with the player and sent as they are, so their order must stay.
enum FirstPay { NothingBought, RewardReady, RewardTaken };

int takeLimited(Player& player, int package) {
    const int limited = package + toLimited;
    auto& bought = *player.mutable_limit_pay()->mutable_payhistory();
    // Other packages, and sizes whose limited row was used before, keep their own id. The first
    // purchase of 10002 gives row 20002 and notes it.
    if (!isRegular(package) || std::ranges::count(bought, limited) > 0) return package;
    bought.Add(limited);
    return limited;
}

void checkPackage(Player& player, const pb::SceClientUserPayCheck& request) {
    require(isForSale(request.payid()), Refusal::Impossible);
    requireOffered(player, request.payid());
    // Without an app store, nobody else would report the payment.
    if (player.store().empty()) givePackage(player, request.payid());
}

void takeFirstReward(Player& player, const pb::SceActivityFirstPayTake&) {
    require(player.first_pay().status() == RewardReady, Refusal::Impossible);
    player.mutable_first_pay()->set_status(RewardTaken);
    giveRewards(player, tables().getAll("PayRewards")[0]);
}

// The rewards of the VIP levels are taken one after the other.
void takeVipReward(Player& player, const pb::SceActivityVipRewardTake& request) {
    pb::SseActivityFirstPay& offer = *player.mutable_first_pay();
    const Row reward = tables().get("PayRewards", offer.rewardid());
    // After the last reward the id points past the table, and the missing row ends the series.
    require(offer.status() == RewardTaken && reward && request.rewardid() == offer.rewardid(),
            Refusal::Impossible);
    // Reward 20002 is number 2 and needs a stored level of 3.
    require(offer.rewardid() - vipRewards <= player.vip().level() - 1, Refusal::Vip);  // as players see it
    offer.set_rewardid(offer.rewardid() + 1);
    giveRewards(player, reward);
}

}  // namespace

// What is sold for money: the packages of the table "Pay".
const Feature feature([](Rules& rules) {
    rules.begin([](Player&, pb::SseActivityFirstPay& first) {
        first.set_status(NothingBought);
        first.set_rewardid(vipRewards + 1);
    });
    rules.begin([](Player&, pb::SseActivityLimitPay&) {});
    rules.on(checkPackage);
    rules.on(takeFirstReward);
    rules.on(takeVipReward);
});

// Limited ids exist in the table too, but are refused here because they belong to a regular
// package.
bool isForSale(int package) { return tables().get("Pay", package) && !isRegular(package - toLimited); }

void givePackage(Player& player, int package) {
    // takeLimited also writes the history, so it must be called once per purchase.
    const Row row = tables().get("Pay", takeLimited(player, package));
    const bool isPack = row.has("ItemType0");  // the others are gems (0), and more of them as a gift (1)
    const int gems = player.user().gem();
    giveRewards(player, row);
    // A negative payment adds gems.
    if (!isPack) payGems(player, -row.integer("ItemNum0"));
    // Measured before the gift is added, so that just paid gems raise the VIP level and count as a
    // deed. The first 10002 brings 300 gems, of which 150 count.
    const int bought = player.user().gem() - gems;
    raiseVip(player, bought);
    if (bought > 0) countDeed(player, Deed::Recharging, bought);
    if (!isPack) payGems(player, -row.integer("ItemNum1"));
    countPackage(player, package);
    // Later purchases leave the status alone, otherwise the first reward could be taken again.
    if (player.first_pay().status() == NothingBought) player.mutable_first_pay()->set_status(RewardReady);
}

}  // namespace korvalt::server
