#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// A gift and a bargain on each day of the fair.
void addFairRules(Rules& rules);

}  // namespace korvalt::server
