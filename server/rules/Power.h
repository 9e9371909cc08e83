#pragma once

#include "server/Rules.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

// How strong the player is: one number to compare with others, and stars that tell what lags behind.
void addPowerRules(Rules& rules);

int powerOf(const Formation& soldiers);
// The power of a general, with his equipment.
int powerOf(const pb::SseGeneral::General& general);

}  // namespace korvalt::server
