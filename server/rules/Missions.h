#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Growth missions. One of each kind is open at a time, and the next one follows when it is done and rewarded.
void addMissionRules(Rules& rules);

// Notes deeds that missions ask for and that leave no other trace.
void noteAttack(Player& player);
void noteConquest(Player& player, int levelOfPoint);

}  // namespace korvalt::server
