#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What the lord has learnt for the army's good, with medals.
void addSkillRules(Rules& rules);

}  // namespace korvalt::server
