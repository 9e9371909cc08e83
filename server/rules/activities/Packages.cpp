/*
 * Decides whether a player may buy a month card, a VIP pack or a bundle just now, and records the
 * purchase. The check changes nothing; the record is made by a separate function, and later checks
 * and the gifts here depend on it. Card holders take gems once a day, and whoever has all the
 * bundles takes one more gift.
 */
#include "server/rules/activities/Packages.h"

#include <algorithm>

#include "base/Dates.h"
#include "base/GameData.h"
#include "base/ItemId.h"
#include "base/Packages.h"
#include "server/Tables.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

void takeDailyGems(Player& player, const pb::ScePreferentCardUse&) {
    pb::SsePreferentCard& card = *player.mutable_month_card();
    require(card.endtime() > player.now(), Refusal::ActivityOver);
    // Dates are compared, not hours: gems taken at 23:50 can be taken again at 00:10.
    require(dateNumber(card.taketime()) < dateNumber(player.now()), Refusal::Impossible);
    card.set_taketime(player.now());
    // A negative price adds gems to the player.
    payGems(player, -monthCardGems);
}

void requireVipPack(const Player& player, int package) {
    require(datesOf(player, ActivityId::VipPacks).has(player.now()), Refusal::ActivityOver);
    // Packs are sold one after another, so only the one that follows the last purchase is
    // accepted.
    const Row next = nextVipPack(tables().getAll("Pay"), player.vip_pack().lastpay());
    require(bool(next), Refusal::ActivityOver);
    require(package == next.integer("Id"), Refusal::Impossible);
    // The stored level is one higher than the one shown. A pack numbered vipPacks + 3 needs a
    // stored level of at least 4.
    require(player.vip().level() - 1 >= package - vipPacks, Refusal::Vip);  // as players see it
}

bool hasBundle(const Player& player, int package) {
    return std::ranges::count(player.bundles().shoppingcar(), package) > 0;
}

void takeGiftForAll(Player& player, const pb::SceActivitySuperGroupBuyTake&) {
    requireRunning(player, ActivityId::BundleSale);
    pb::SseActivitySuperGroupBuy& bought = *player.mutable_bundles();
    // The size is enough to prove that he has them all, because a bundle is never added twice.
    require(bought.shoppingcar_size() == bundleCount && !bought.take(), Refusal::Impossible);
    bought.set_take(true);
    giveItem(player, ItemId::WarHorn, 1);
}

}  // namespace

// Packages for money that only timed activities sell: the month card, VIP packs and bundles.
const Feature feature([](Rules& rules) {
    rules.begin([](Player&, pb::SsePreferentCard&) {});
    rules.begin([](Player&, pb::SseActivityVipPay&) {});
    rules.begin([](Player&, pb::SseActivitySuperGroupBuy&) {});
    rules.on(takeDailyGems);
    rules.on(takeGiftForAll);
});

// Packages of other kinds pass without a check.
void requireOffered(const Player& player, int package) {
    if (package == monthCard) requireRunning(player, ActivityId::MonthCard);
    if (isVipPack(package)) requireVipPack(player, package);
    if (isBundle(package)) {
        requireRunning(player, ActivityId::BundleSale);
        require(!hasBundle(player, package), Refusal::Impossible);
    }
}

void countPackage(Player& player, int package) {
    if (package == monthCard) {
        pb::SsePreferentCard& card = *player.mutable_month_card();
        // Its first day is today, or follows the last one of an earlier card.
        const int first = std::max(player.now(), card.endtime());
        // The card runs to the end of a date, so the day of purchase counts as a full one: with 30
        // days, a card bought on the 1st lasts through the 30th.
        card.set_endtime(static_cast<int>(endOfDate(dateNumber(daysLater(first, monthCardDays - 1)))));
    }
    if (isVipPack(package))
        player.mutable_vip_pack()->set_lastpay(std::max(player.vip_pack().lastpay(), package));
    if (isBundle(package) && !hasBundle(player, package)) player.mutable_bundles()->add_shoppingcar(package);
}

}  // namespace korvalt::server
