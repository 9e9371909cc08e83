#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What the lord has gained by a skill, in percent.
double skillBonus(const Player& player, int skill);

}  // namespace korvalt::server
