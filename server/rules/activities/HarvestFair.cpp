/*
 * Runs a fair on which each day has one free gift and one bargain for gems. What a player took is
 * kept as the number of the day on which he last took it, and from this the follow rule works out
 * the flags that clients see and that a later request is checked against. The count of sold
 * bargains is never stored for the region but computed from the time and from the other players'
 * records.
 */
#include <algorithm>

#include "base/Dates.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Items.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

constexpr int vipOfBargains = 3;  // players see one less

using Take = pb::SceActivityNationalDayGiftTake;

Row freeGift() {
    for (const Row row : tables().getAll("HappyNationalDay"))
        if (row.integer("PresentType") == 0) return row;
    return {};
}

// The bargain of a day. They follow each other in the order of the table.
Row bargainOf(int day) {
    // The day is counted down only on rows that aren't free: on day 2 the first bargain makes it 1
    // and the second makes it 0 and is returned. Beyond the last bargain the result is an empty
    // row, which turns the offer off.
    for (const Row row : tables().getAll("HappyNationalDay"))
        if (row.integer("PresentType") != 0 && --day == 0) return row;
    return {};
}

// How many have bought the bargain of the day. Neighbours buy it too, one every few minutes.
int soldTo(const Player& player, int day) {
    constexpr int secondsPerNeighbour = 420;
    // Counts from the start of this day of the fair, not of the whole fair. An hour into it, 3600
    // / 420 gives 8 neighbours, to which the players of the region who bought today are added.
    const auto opened = daysLater(datesOf(player, ActivityId::HarvestFair).start, day - 1);
    const auto bought = std::ranges::count_if(world().players(), [&](const auto& other) {
        return other.second.region() == player.region() && other.second.fair_days().bargain() == day;
    });
    return static_cast<int>((player.now() - opened) / secondsPerNeighbour + bought);
}

void follow(Player& player) {
    const int day = dayOf(player, ActivityId::HarvestFair);
    if (day == 0) {
        // Days count from 1 at each fair, so a day left over from the last one would block the
        // same day of the next.
        player.clear_fair();
        player.clear_fair_days();
        return;
    }
    auto& fair = *player.mutable_fair();
    // The stored day starts at 0, one less than the day used here. The count over all players is
    // made only when the day changes; in between, loading the page renews it.
    if (!fair.has_day() || fair.day() != day - 1) fair.set_sellcnt(soldTo(player, day));
    fair.set_day(day - 1);
    fair.set_cantakefreegift(player.fair_days().gift() != day);
    fair.set_cantakevipgift(player.fair_days().bargain() != day && bargainOf(day));
}

void look(Player& player, const pb::SceActivityNationalDayGiftLoad&,
          pb::SseActivityNationalDayGiftLoad& answer) {
    requireRunning(player, ActivityId::HarvestFair);
    player.mutable_fair()->set_sellcnt(soldTo(player, dayOf(player, ActivityId::HarvestFair)));
    answer = player.fair();
}

void take(Player& player, const Take& request) {
    requireRunning(player, ActivityId::HarvestFair);
    const int day = dayOf(player, ActivityId::HarvestFair);
    const bool isFree = request.gifttype() == Take::FREE;
    require(
        request.has_gifttype() && (isFree ? player.fair().cantakefreegift() : player.fair().cantakevipgift()),
        Refusal::Impossible);
    auto& had = *player.mutable_fair_days();
    if (isFree) {
        had.set_gift(day);
        return giveRewards(player, freeGift());
    }
    const Row bargain = bargainOf(day);
    require(player.vip().level() >= vipOfBargains, Refusal::Vip);
    payGems(player, bargain.integer("Price"));
    had.set_bargain(day);
    giveRewards(player, bargain);
    player.mutable_fair()->set_sellcnt(player.fair().sellcnt() + 1);
}

}  // namespace

// A gift and a bargain on each day of the fair.
const Feature feature([](Rules& rules) {
    rules.always(follow);
    rules.on(look);
    rules.on(take);
});

}  // namespace korvalt::server
