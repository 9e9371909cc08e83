#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Gives the player the fragments that are left of an opened chest, while they can be exchanged.
void leaveFragments(Player& player, int number);

}  // namespace korvalt::server
