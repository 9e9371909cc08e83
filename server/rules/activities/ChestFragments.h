#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The fragments that the daily chests leave while they can be exchanged: Player::chest_fragments.
void addChestFragmentRules(Rules& rules);

// A chest has been opened.
void leaveFragments(Player& player, int number);

}  // namespace korvalt::server
