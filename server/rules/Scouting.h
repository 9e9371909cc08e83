#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Scouts tell at once, in a letter, what waits at a city or a resource point.
void addScoutingRules(Rules& rules);

}  // namespace korvalt::server
