#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The tavern, and the generals who came from it.
void addGeneralRules(Rules& rules);

void gainSouls(Player& player, int souls);

}  // namespace korvalt::server
