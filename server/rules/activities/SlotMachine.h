#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// One reel a day for three days, whose digits are gems in the end.
void addSlotMachineRules(Rules& rules);

}  // namespace korvalt::server
