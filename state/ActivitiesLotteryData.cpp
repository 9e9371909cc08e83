/*
 * Orders the exchange of the offer in a table row by its Id, and floats a message once the server
 * answers with result 0.
 */
#include "state/ActivitiesLotteryData.h"

namespace korvalt {

FragmentExchange::FragmentExchange() : ToldActivity("ActivitiesLotteryData") {
    hold(Transport->on<pb::SseActivityLotteryTake>([](const pb::SseActivityLotteryTake& answer) {
        if (answer.result() == 0) AlertMsg->showFloatMsg(text("KV_day_lottery12"));
    }));
}

bool FragmentExchange::take(const Row& offer) {
    pb::SceActivityLotteryTake request;
    request.set_id(offer.integer("Id"));
    return orders.send(request);
}

}  // namespace korvalt
