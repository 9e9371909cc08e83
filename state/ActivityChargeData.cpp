/*
 * Judges a reward row against the gems that the server has told, and orders a reward by its id.
 */
#include "state/ActivityChargeData.h"

#include <algorithm>

namespace korvalt {

GenerousWeek::GenerousWeek() : ToldActivity("ActivityChargeData") {
    thankFor<pb::SseActivityLimitTimePayTake>();
}

void GenerousWeek::look() {
    hasNews_ = false;
    markSeen();
}

Goal GenerousWeek::goal(const Row& reward) const {
    if (std::ranges::count(state().takes(), reward.integer("Id")) > 0) return Goal::Taken;
    // Daily rows count today's gems, other rows the total: at 300 gems a row with GemNum 500 is
    // Ahead, at 500 it is Ready.
    const int gems = reward.integer("Type") == Daily ? state().todaypay() : state().totalpay();
    return gems >= reward.integer("GemNum") ? Goal::Ready : Goal::Ahead;
}

bool GenerousWeek::take(int reward) {
    pb::SceActivityLimitTimePayTake request;
    request.set_id(reward);
    return orders.send(request, reward);
}

}  // namespace korvalt
