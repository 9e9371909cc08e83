#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// The technologies, which the academy researches one after the other.
void addTechnologyRules(Rules& rules);

// What the player has gained by research, in percent.
int technologyBonus(const Player& player, pb::SseTechnology::Type type);

}  // namespace korvalt::server
