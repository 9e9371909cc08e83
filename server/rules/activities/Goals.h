#pragma once

#include "server/Tables.h"
#include "server/rules/Items.h"

namespace korvalt::server {

// Rewards for what a player has reached: the rows of a table, each of which he takes once. The first function
// returns whether he can take one, or refuses the request for a reason of its own; the second notes that he
// has taken it.
template <class Take>
void addGoals(Rules& rules, const char* table, bool (*isReady)(Player&, const Row&),
              void (*markTaken)(Player&, const Row&)) {
    rules.on([=](Player& player, const Take& request) {
        const Row goal = tables().get(table, request.id());
        require(goal && isReady(player, goal), Refusal::Impossible);
        markTaken(player, goal);
        giveRewards(player, goal);
    });
}

}  // namespace korvalt::server
