#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Refuses what the player has already, what isn't next and what doesn't run. Any other package is on offer.
void requireOffered(const Player& player, int package);
// The player has paid for it.
void countPackage(Player& player, int package);

}  // namespace korvalt::server
