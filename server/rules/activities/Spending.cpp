/*
 * Rewards a player for the gems that he spends in one day. beginDay starts the total and the list
 * of taken rewards anew when the date changes, countSpending adds to the total, and take checks
 * both before it gives anything.
 */
#include "server/rules/activities/Spending.h"

#include <algorithm>

#include "base/Dates.h"
#include "server/Tables.h"
#include "server/rules/Items.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

constexpr int activity = 4;

void beginDay(Player& player) {
    auto& spending = *player.mutable_spending();
    if (const int today = dateNumber(player.now()); spending.date() != today) {
        spending.Clear();
        spending.set_date(today);
    }
}

void take(Player& player, const pb::SceActivityUseGemTake& request) {
    requireRunning(player, activity);
    auto& spending = *player.mutable_spending();
    const Row tier = tables().get("KingsGift", request.id());
    // An unknown id finds no tier and is refused. Taking a tier doesn't lower the total, so with
    // 500 spent, each tier up to 500 can be taken once.
    require(tier && spending.todayuse() >= tier.integer("PayNum") &&
                std::ranges::count(spending.take(), request.id()) == 0,
            Refusal::Impossible);
    spending.add_take(request.id());
    giveRewards(player, tier);
}

}  // namespace

void addSpendingRules(Rules& rules) {
    rules.always(beginDay);
    rules.on([](Player& player, const pb::SceActivityUseGemLoad&, pb::SseActivityUseGem& answer) {
        answer = player.spending();
    });
    rules.on(take);
}

void countSpending(Player& player, int gems) {
    // Amounts of zero or less are passed over, so the total never falls within a day.
    if (gems > 0) player.mutable_spending()->set_todayuse(player.spending().todayuse() + gems);
}

}  // namespace korvalt::server
