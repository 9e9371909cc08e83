#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Growth missions: of each kind the next one is open until it is done and rewarded.
void addMissionRules(Rules& rules);

// Some missions ask for deeds that leave no other trace.
void noteAttack(Player& player);
void noteConquest(Player& player, int levelOfPoint);

}  // namespace korvalt::server
