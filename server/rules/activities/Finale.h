#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The best of a timed activity get their rewards when it is over. Each such activity has a line in
// Finale.cpp.
void addFinaleRules(Rules& rules);

// The player takes part, and will see how it ends.
void awaitFinale(Player& player, int activity, int end);

}  // namespace korvalt::server
