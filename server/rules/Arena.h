#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The arena: rivals on offer, some fights a day with waits between them, purchases, and the rewards of the
// evening. The places of the fighters are in Ladder.h.
void addArenaRules(Rules& rules);

}  // namespace korvalt::server
