#include "server/rules/activities/GenerousWeek.h"

#include <algorithm>

#include "base/Dates.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Items.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

constexpr int activity = 2;

bool isDaily(int reward) { return tables().get("PayEventRewards", reward).integer("Type") == 1; }

// The player hears of it while it runs only: his client opens its window when he hears of it.
void follow(Player& player) {
    if (!isRunning(player, activity)) {
        player.clear_generous_week();
        player.clear_generous_day();
        return;
    }
    auto& week = *player.mutable_generous_week();
    week.set_endtime(static_cast<int>(datesOf(player, activity).end));
    if (const int today = dateNumber(player.now()); player.generous_day() != today) {
        player.set_generous_day(today);
        week.set_todaypay(0);
        removeIf(week.mutable_takes(), isDaily);
    }
}

void take(Player& player, const pb::SceActivityLimitTimePayTake& request) {
    requireRunning(player, activity);
    auto& week = *player.mutable_generous_week();
    const Row row = tables().get("PayEventRewards", request.id());
    const int gems = isDaily(request.id()) ? week.todaypay() : week.totalpay();
    require(row && gems >= row.integer("GemNum") && std::ranges::count(week.takes(), request.id()) == 0,
            Refusal::Impossible);
    week.add_takes(request.id());
    giveRewards(player, row);
}

}  // namespace

void addGenerousWeekRules(Rules& rules) {
    rules.always(follow);
    rules.on(take);
}

void countForGenerousWeek(Player& player, int gemsBought) {
    if (!isRunning(player, activity)) return;
    auto& week = *player.mutable_generous_week();
    week.set_todaypay(week.todaypay() + gemsBought);
    week.set_totalpay(week.totalpay() + gemsBought);
}

}  // namespace korvalt::server
