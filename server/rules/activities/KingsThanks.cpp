/*
 * Adds up the gems that a player spends in a day and lets him take a reward for each sum he
 * reached. The counter adds to the same record that the goals are checked against.
 */
#include <algorithm>

#include "server/rules/Affairs.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"
#include "server/rules/activities/Goals.h"

namespace korvalt::server {

namespace {

void beginDay(Player& player) {
    auto& spending = *player.mutable_spending();
    // Clearing the whole record on a new date drops the sum and the list of taken rewards
    // together.
    if (const int today = dateOf(player); spending.date() != today) {
        spending.Clear();
        spending.set_date(today);
    }
}

bool isReady(Player& player, const Row& goal) {
    requireRunning(player, ActivityId::KingsThanks);
    const auto& spending = player.spending();
    // Taking a reward doesn't use up the sum, so the same gems count towards all the goals they
    // reach.
    return spending.todayuse() >= goal.integer("PayNum") &&
           std::ranges::count(spending.take(), goal.integer("Id")) == 0;
}
void markTaken(Player& player, const Row& goal) { player.mutable_spending()->add_take(goal.integer("Id")); }

void count(Player& player, int gems) {
    player.mutable_spending()->set_todayuse(player.spending().todayuse() + gems);
}

const DeedCounter counter(Deed::Spending, count);

}  // namespace

// Rewards for the gems that a player pays in one day, for anything.
const Feature feature([](Rules& rules) {
    rules.always(beginDay);
    rules.on([](Player& player, const pb::SceActivityUseGemLoad&, pb::SseActivityUseGem& answer) {
        answer = player.spending();
    });
    addGoals<pb::SceActivityUseGemTake>(rules, "KingsGift", isReady, markTaken);
});

}  // namespace korvalt::server
