/*
 * Buys an offer with fragments by sending its Id, and takes over the fragment count from the
 * answer.
 */
#include "game/activity/FragmentExchange/ActivitiesLotteryData.h"

namespace korvalt {

bool FragmentExchange::take(const Row& offer) {
    pb::SceActivityLotteryTake request;
    request.set_id(offer.integer("Id"));
    return orders.send(request, 0, [this](const pb::SseActivityLotteryTake& answer) {
        // The answer holds what is left, so it replaces the count.
        change([&](State& left) { left.set_fragment(answer.fragment()); });
        thank(phrase("KV_day_lottery12"));
    });
}

}  // namespace korvalt
