/*
 * Tells which meal is on offer and which was eaten today. The offer comes from the server's state,
 * the eaten meal from a dated mark in LocalStore that takeMeal() writes and taken() reads.
 */
#include "game/activity/DailyMeals/ActDayChargeData.h"

#include <cstdlib>
#include <string>

#include "base/LocalStore.h"
#include "base/ServerTimeData.h"

namespace korvalt {
namespace {

// The server says only what can be taken, not what was.
constexpr const char* takenKey = "ActDayChargeDataTake";
std::string today() { return std::to_string(ServerTimeData->dateNow()) + "+"; }

}  // namespace

bool DailyMeals::isFlash() const { return bool(DBCManager->get("EveryFirstPay", state().id())); }

Goal DailyMeals::goal(const Row& meal) const {
    const int id = meal.integer("Id");
    // The offer is checked first, so a meal that is offered again is Ready even if it was taken
    // today.
    return id == state().id() ? Goal::Ready : id == taken() ? Goal::Taken : Goal::Ahead;
}

int DailyMeals::taken() const {
    const std::string mark = LocalStore->getString(ownKey(takenKey)), day = today();
    // A mark from another day fails the prefix test and counts as none, so old marks needn't be
    // deleted.
    return mark.starts_with(day) ? std::atoi(mark.c_str() + day.size()) : 0;
}

bool DailyMeals::takeMeal(int meal) {
    pb::SceActivityDayFirstPayTake request;
    request.set_id(meal);
    return orders.send(request, 0, [this, meal] {
        LocalStore->put(ownKey(takenKey), today() + std::to_string(meal));
        change([](State& offer) { offer.set_id(0); });
        thank(phrase("KV_DAY_CHARGE_6", DBCManager->get("EveryFirstPay", meal).integer("FoodEnergy")));
    });
}

}  // namespace korvalt
