/*
 * Adds to the player's fragments when a chest is opened, provided that the activity is running;
 * otherwise the call changes nothing.
 */
#include "server/rules/activities/ChestFragments.h"

#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

constexpr int activity = 18;

}  // namespace

void addChestFragmentRules(Rules& rules) {
    // The new state needs no filling in.
    rules.begin([](Player&, pb::SseActivityLottery&) {});
}

void leaveFragments(Player& player, int number) {
    if (!isRunning(player, activity)) return;
    auto& fragments = *player.mutable_chest_fragments();
    fragments.set_fragment(fragments.fragment() + number);
}

}  // namespace korvalt::server
