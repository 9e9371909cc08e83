#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// How the lords of a region compare: all players, and the neighbours whom an alliance has made known.
void addRankingRules(Rules& rules);

}  // namespace korvalt::server
