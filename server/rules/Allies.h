#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Armies that help to defend another lord's city. They fight before his own defence does, in the order that
// he wants.
void addAllyRules(Rules& rules);

}  // namespace korvalt::server
