/*
 * Keeps a balance of fragments that opened chests fill and exchanges spend. leaveFragments adds to
 * it, exchange takes the price of an offer from it and gives the rewards of that row, and both
 * work only while the activity runs.
 */
#include "server/rules/activities/FragmentExchange.h"

#include "server/Tables.h"
#include "server/rules/Items.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

void exchange(Player& player, const pb::SceActivityLotteryTake& request, pb::SseActivityLotteryTake& answer) {
    requireRunning(player, ActivityId::FragmentExchange);
    const Row offer = tables().get("DailylotteryBonus", request.id());
    auto& fragments = *player.mutable_chest_fragments();
    // An unknown offer and too few fragments are refused alike. The check stands before any
    // change, so a refused request costs nothing and the balance can't fall below 0.
    require(offer && fragments.fragment() >= offer.integer("FragmentPrice"), Refusal::Impossible);
    fragments.set_fragment(fragments.fragment() - offer.integer("FragmentPrice"));
    giveRewards(player, offer);
    // The client gets the new balance, not the price.
    answer.set_fragment(fragments.fragment());
}

}  // namespace

// The fragments that the daily chests leave while they can be exchanged: Player::chest_fragments.
const Feature feature([](Rules& rules) {
    rules.begin([](Player&, pb::SseActivityLottery&) {});
    rules.on([](Player& player, const pb::SceActivityLotteryLoad&, pb::SseActivityLottery& answer) {
        answer = player.chest_fragments();
    });
    rules.on(exchange);
});

void leaveFragments(Player& player, int number) {
    if (!isRunning(player, ActivityId::FragmentExchange)) return;
    auto& fragments = *player.mutable_chest_fragments();
    fragments.set_fragment(fragments.fragment() + number);
}

}  // namespace korvalt::server
