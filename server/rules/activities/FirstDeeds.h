#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Gems for the first deeds of a new lord: the rows of "LimitFight".
void addFirstDeedRules(Rules& rules);

}  // namespace korvalt::server
