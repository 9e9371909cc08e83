#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Ghosts guard pumpkins, and of these something is made that lasts for a while.
void addPumpkinRules(Rules& rules);

}  // namespace korvalt::server
