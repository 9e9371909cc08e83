#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Limited packages are sold under the ids of the regular ones.
bool isForSale(int package);
// The player has paid for it.
void givePackage(Player& player, int package);

}  // namespace korvalt::server
