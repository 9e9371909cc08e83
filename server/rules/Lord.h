#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The player as a person: level and experience, gems, VIP level, energy, and whether the guide is over.
void addLordRules(Rules& rules);

// Refuses the request when the player has too few.
void payGems(Player& player, int gems);

// The gems of a package from the recharge window ("Pay"), which also count for the VIP level.
void givePackage(Player& player, int package);

void gainExp(Player& player, int exp);

}  // namespace korvalt::server
