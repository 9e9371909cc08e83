#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The player takes part, and will see how it ends.
void awaitFinale(Player& player, int activity, int end);

}  // namespace korvalt::server
