#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Who comes to a player's city, or to his armies at resource points. What soldiers an enemy leads is known
// only to those who pay for it.
void addLookoutRules(Rules& rules);

}  // namespace korvalt::server
