#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Notes that the player takes part in an activity, so that he can be rewarded when it ends.
void awaitFinale(Player& player, int activity, int end);

}  // namespace korvalt::server
