#pragma once

#include <set>
#include <string>

#include "server/Rules.h"

namespace korvalt::server {

// Whom rankings compare, by uid: all players of the region, and the neighbours who are in an alliance.
std::set<std::string> lordsOf(int region);

}  // namespace korvalt::server
