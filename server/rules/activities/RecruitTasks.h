#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Gifts for recruiting so many generals in one day.
void addRecruitTaskRules(Rules& rules);
void countRecruit(Player& player);

}  // namespace korvalt::server
