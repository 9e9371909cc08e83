#pragma once

#include "server/rules/Marches.h"

namespace korvalt::server {

// An army that holds a resource point fills its bags there, as long as it has room and the point has
// something left. Then it waits to be called back.

// Works out how long an army gathers, from its `start` on. An army that has lost soldiers carries less, and
// needs this again.
void planGathering(March& march);
// Lets an army begin to gather. `taken` is what it has taken from the army that was there before.
void beginGathering(March& march, int now, std::int64_t taken);
// Notes in the march what the army has gathered by now.
void load(Player& player, March& march);
// Writes a letter to the player about what the army has brought home.
void reportGathering(Player& player, const March& march);

}  // namespace korvalt::server
