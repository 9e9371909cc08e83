#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// How strong the player is: one number to compare with others, and stars that tell what lags behind.
void addPowerRules(Rules& rules);

}  // namespace korvalt::server
