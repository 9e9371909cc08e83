#include <algorithm>
#include <numeric>

#include "base/Packages.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Energy.h"
#include "server/rules/Lord.h"
#include "server/rules/Mail.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

// The best meal that the gems of today pay for, until one is taken.
void offerMeal(Player& player) {
    const auto& recharged = player.recharged_today();
    int best = 0;
    if (recharged.date() == dateOf(player) && !recharged.meal() && isRunning(player, ActivityId::DailyMeals))
        for (const Row meal : tables().getAll("EveryFirstPay"))
            if (recharged.gems() >= meal.integer("BuyGemNum")) best = meal.integer("Id");
    player.mutable_meal()->set_id(best);
}

void takeMeal(Player& player, const pb::SceActivityDayFirstPayTake& request) {
    requireRunning(player, ActivityId::DailyMeals);
    require(request.id() != 0 && request.id() == player.meal().id(), Refusal::Impossible);
    player.mutable_recharged_today()->set_meal(true);
    gainEnergy(player, tables().get("EveryFirstPay", request.id()).integer("FoodEnergy"));
}

void begin(Player&, pb::SseActivityGemMarathonLoad& marathon) {
    for (int day = 0; day < marathonDays; ++day) marathon.add_gem(0);
}

// Notes which day of the marathon it is. It is over for a player who has missed a day.
void runMarathon(Player& player) {
    const int day = dayOf(player, ActivityId::GemMarathon);
    if (day == 0) return;
    pb::SseActivityGemMarathonLoad& marathon = *player.mutable_marathon();
    marathon.set_day(std::min(day, marathonDays) - 1);
    const auto today = marathon.gem().begin() + marathon.day();
    marathon.set_bover(day > marathonDays || std::find(marathon.gem().begin(), today, 0) != today);
}

int backFrom(const pb::SseActivityGemMarathonLoad& marathon) {
    if (std::ranges::count(marathon.gem(), 0) > 0) return 0;
    const int gems = std::accumulate(marathon.gem().begin(), marathon.gem().end(), 0);
    return gems * marathonPercent / 100;
}

// On the last day the player gets his gems back at once, and again after each further purchase.
void countForMarathon(Player& player, int gems) {
    pb::SseActivityGemMarathonLoad& marathon = *player.mutable_marathon();
    if (!isRunning(player, ActivityId::GemMarathon) || marathon.bover()) return;
    const int before = backFrom(marathon);
    marathon.set_gem(marathon.day(), marathon.gem(marathon.day()) + gems);
    if (const int back = backFrom(marathon) - before; back > 0)
        enclose(writeText(player, pb::PB_Mail::SystemReward, "KV_LETTER_MARATHON"), pb::PB_Item::Gem, 0,
                back);
}

void count(Player& player, int gems) {
    auto& today = *player.mutable_recharged_today();
    if (const int date = dateOf(player); today.date() != date) {
        today.Clear();
        today.set_date(date);
    }
    today.set_gems(today.gems() + gems);
    countForMarathon(player, gems);
}

const DeedCounter counter(Deed::Recharging, count);

}  // namespace

// Gifts for gems that are bought for money: a meal for those of one day, and a part of the gems back for
// buying on three days in a row.
const Feature feature([](Rules& rules) {
    rules.begin(begin);
    rules.mend([](Player& player) { player.mutable_marathon()->mutable_gem()->Resize(marathonDays, 0); });
    rules.on(takeMeal);
    rules.on([](Player& player, const pb::SceActivityDayFirstPayLoad&,
                pb::SseActivityDayFirstPayLoad& answer) { answer = player.meal(); });
    rules.on([](Player& player, const pb::SceActivityGemMarathonLoad&,
                pb::SseActivityGemMarathonLoad& answer) { answer = player.marathon(); });
    rules.always(offerMeal);
    rules.always(runMarathon);
});

}  // namespace korvalt::server
