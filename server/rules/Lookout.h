#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Who comes to a player's city, or to his armies at resource points. Which soldiers an enemy brings, the
// player learns only for gems.
void addLookoutRules(Rules& rules);

}  // namespace korvalt::server
