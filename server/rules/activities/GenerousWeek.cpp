#include <algorithm>

#include "server/Lists.h"
#include "server/rules/Affairs.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"
#include "server/rules/activities/Goals.h"

namespace korvalt::server {

namespace {

bool isDaily(int reward) { return tables().get("PayEventRewards", reward).integer("Type") == 1; }

// The player has this part of his state only while the activity runs, since his client opens the window when
// it gets it.
void follow(Player& player) {
    if (!isRunning(player, ActivityId::GenerousWeek)) {
        player.clear_generous_week();
        player.clear_generous_day();
        return;
    }
    auto& week = *player.mutable_generous_week();
    week.set_endtime(static_cast<int>(datesOf(player, ActivityId::GenerousWeek).end));
    if (const int today = dateOf(player); player.generous_day() != today) {
        player.set_generous_day(today);
        week.set_todaypay(0);
        removeIf(week.mutable_takes(), isDaily);
    }
}

bool isReady(Player& player, const Row& goal) {
    requireRunning(player, ActivityId::GenerousWeek);
    const auto& week = player.generous_week();
    const int id = goal.integer("Id"), gems = isDaily(id) ? week.todaypay() : week.totalpay();
    return gems >= goal.integer("GemNum") && std::ranges::count(week.takes(), id) == 0;
}
void markTaken(Player& player, const Row& goal) {
    player.mutable_generous_week()->add_takes(goal.integer("Id"));
}

void count(Player& player, int gemsBought) {
    if (!isRunning(player, ActivityId::GenerousWeek)) return;
    auto& week = *player.mutable_generous_week();
    week.set_todaypay(week.todaypay() + gemsBought);
    week.set_totalpay(week.totalpay() + gemsBought);
}

const DeedCounter counter(Deed::Recharging, count);

}  // namespace

// Rewards for the gems that are bought for money in one day, and in a whole week.
const Feature feature([](Rules& rules) {
    rules.always(follow);
    addGoals<pb::SceActivityLimitTimePayTake>(rules, "PayEventRewards", isReady, markTaken);
});

}  // namespace korvalt::server
