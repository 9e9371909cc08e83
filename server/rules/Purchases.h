#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Whether a package is sold under this id. Limited packages are sold under the ids of the regular ones.
bool isForSale(int package);
// Gives the player a package that he has paid for.
void givePackage(Player& player, int package);

}  // namespace korvalt::server
