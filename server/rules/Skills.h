#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What the lord has learnt for the army's good, with medals.
void addSkillRules(Rules& rules);

// What the lord has gained by a skill, in percent.
double skillBonus(const Player& player, int skill);

}  // namespace korvalt::server
