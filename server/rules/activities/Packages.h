#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Refuses the request if the player can't buy this package: he has it already, another one comes first, or
// its activity doesn't run.
void requireOffered(const Player& player, int package);
// Notes that the player has paid for a package, if it belongs to one of these activities.
void countPackage(Player& player, int package);

}  // namespace korvalt::server
