#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Boxes with something in them, so many a day, and the magic points that come with each.
void addMagicBoxRules(Rules& rules);

}  // namespace korvalt::server
