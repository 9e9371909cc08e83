#pragma once

#include <string>
#include <vector>

#include "server/Rules.h"

namespace korvalt::server {

// The tavern, and the generals who came from it.
void addGeneralRules(Rules& rules);

// Refuses the request when there is no room for another one.
void giveGeneral(Player& player, int type);

// The kinds of generals of a quality, such as "B".
std::vector<int> generalsOf(const std::string& quality);
// A general as he is when he comes, with the name that the tables give him.
pb::SseGeneral::General newGeneral(int type);

void gainSouls(Player& player, int souls);

}  // namespace korvalt::server
