#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Promises a gift to the player, for when he comes again on another day.
void announceNextDay(Player& player);

}  // namespace korvalt::server
