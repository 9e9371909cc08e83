#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What is sold for money: the packages of the table "Pay".
void addPurchaseRules(Rules& rules);

// Limited packages are sold under the ids of the regular ones.
bool isForSale(int package);
// The player has paid for it.
void givePackage(Player& player, int package);

}  // namespace korvalt::server
