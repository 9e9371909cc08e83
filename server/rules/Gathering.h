#pragma once

#include "server/rules/Marches.h"

namespace korvalt::server {

// An army that holds a resource point fills its bags there, as long as it has room and the point has
// something left. Then it waits to be called back.

// With fewer soldiers it carries less: then this is done anew, from its `start` on.
void planGathering(March& march);
// Begins, and has so much already: what the army has taken from whoever was there.
void beginGathering(March& march, int now, std::int64_t taken);
// Notes in the march what it has by now.
void load(Player& player, March& march);
// Tells the player what came home.
void reportGathering(Player& player, const March& march);

}  // namespace korvalt::server
