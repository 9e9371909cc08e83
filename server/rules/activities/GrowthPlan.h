#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Gifts for what a new lord reaches: a ladder of levels and one of battle power, each taken step by step.
void addGrowthPlanRules(Rules& rules);

}  // namespace korvalt::server
