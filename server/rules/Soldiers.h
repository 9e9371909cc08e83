#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The army at home: two barracks train soldiers, the forge makes better ones of them, and the wounded are
// healed.
void addSoldierRules(Rules& rules);

}  // namespace korvalt::server
