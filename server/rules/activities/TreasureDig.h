#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Digs for treasures: one a day is free, a few cost half, and ten at once are sure to find something good.
void addTreasureDigRules(Rules& rules);

}  // namespace korvalt::server
