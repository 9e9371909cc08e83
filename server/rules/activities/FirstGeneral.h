#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// A general as a gift, for the first recruit of the highest tier.
void addFirstGeneralRules(Rules& rules);
void earnFirstGeneral(Player& player);

}  // namespace korvalt::server
