/*
 * Derives everything about the card from two times, its end and the last taking, and compares both
 * with the server's clock.
 */
#include "game/activity/MonthCard/MonthCardModel.h"

#include "base/Dates.h"
#include "base/Packages.h"
#include "base/ServerTimeData.h"
#include "state/ChargeData.h"

namespace korvalt {

PayPackage MonthCardState::package() {
    PayPackage package = payPackage(DBCManager->get("Pay", monthCard));
    package.itemName = phrase("KV_GemDescAndIcon_yk.desc");
    package.itemIcon = phrase("KV_GemDescAndIcon_yk.icon");
    return package;
}

int MonthCardState::daysLeft() const {
    constexpr int day = 86'400;
    // Rounds up, so that a day that has begun counts: 86,430 seconds give 2, 86,400 give 1 and 0
    // gives 0.
    return (ServerTimeData->secondsUntil(state().endtime()) + day - 1) / day;
}

bool MonthCardState::canTake() const {
    // Calendar dates are compared, not spans of 24 hours: gems taken at 23:50 can be taken again
    // after midnight.
    return isBought() && dateNumber(state().taketime()) < ServerTimeData->dateNow();
}

bool MonthCardState::take() {
    // The time is noted at sending, so an answer after midnight still counts for the day of the
    // request.
    return orders.send(pb::ScePreferentCardUse(), 0, [this, now = ServerTimeData->serverNowTimeS()] {
        change([now](State& card) { card.set_taketime(static_cast<int>(now)); });
        thank(phrase("KV_YOYO_GOTTEN", monthCardGems));
    });
}

}  // namespace korvalt
