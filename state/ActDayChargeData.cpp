#include "state/ActDayChargeData.h"

#include <cstdlib>
#include <string>

#include "base/DBCManager.h"
#include "base/LocalStore.h"
#include "base/ServerTimeData.h"

namespace korvalt {
namespace {

// The server says only what can be taken, not what was.
constexpr const char* takenKey = "ActDayChargeDataTake";
std::string today() { return std::to_string(ServerTimeData->intDate()) + "+" + Config->prefix() + "+"; }

}  // namespace

DailyMeals::DailyMeals() : ToldActivity("ActDayChargeData") {
    hold(Transport->on<pb::SseActivityDayFirstPayTake>([](const pb::SseActivityDayFirstPayTake& answer) {
        if (answer.result() != 0) return;
        LocalStore->put(takenKey, today() + std::to_string(answer.id()));
        const Row meal = DBCManager->get("EveryFirstPay", answer.id());
        AlertMsg->showFloatMsg(text("KV_DAY_CHARGE_6", meal.integer("FoodEnergy")));
    }));
}

bool DailyMeals::isFlash() const { return bool(DBCManager->get("EveryFirstPay", state().id())); }

Goal DailyMeals::goal(const Row& meal) const {
    const int id = meal.integer("Id");
    return id == state().id() ? Goal::Ready : id == taken() ? Goal::Taken : Goal::Ahead;
}

int DailyMeals::taken() const {
    const std::string mark = LocalStore->getString(takenKey), day = today();
    return mark.starts_with(day) ? std::atoi(mark.c_str() + day.size()) : 0;
}

void DailyMeals::sceLoad() const { Transport->Send(pb::SceActivityDayFirstPayLoad()); }

bool DailyMeals::sceTake(int meal) {
    pb::SceActivityDayFirstPayTake request;
    request.set_id(meal);
    return orders.send(request);
}

}  // namespace korvalt
