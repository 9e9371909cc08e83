#include "server/rules/activities/Finale.h"

#include <algorithm>

#include "base/ActivityDates.h"
#include "server/Lists.h"
#include "server/rules/Items.h"
#include "server/rules/activities/GatheringContest.h"
#include "server/rules/activities/GiantHunt.h"

namespace korvalt::server {

namespace {

void reward(Player& player, const Player::Finale& finale) {
    if (finale.activity() == ActivityId::GiantHunt) rewardHunter(player);
    if (finale.activity() == ActivityId::GatheringContest) rewardGatherer(player);
}

}  // namespace

// The best of a timed activity get their rewards when it is over. Each such activity has a line in
// Finale.cpp.
const Feature feature([](Rules& rules) {
    rules.finish([](Player& player) { return player.mutable_finale(); }, reward);
});

void awaitFinale(Player& player, int activity, int end) {
    if (std::ranges::count(player.finale(), activity, &Player::Finale::activity) > 0) return;
    auto& finale = *player.add_finale();
    finale.set_id(newId(player));
    finale.set_time(end);
    finale.set_activity(activity);
}

}  // namespace korvalt::server
