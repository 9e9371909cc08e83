#pragma once

#include <set>
#include <string>

#include "server/Rules.h"

namespace korvalt::server {

// How the lords of a region compare.
void addRankingRules(Rules& rules);

// Whom rankings compare, by uid: all players of the region, and the neighbours who are in an alliance.
std::set<std::string> lordsOf(int region);

}  // namespace korvalt::server
