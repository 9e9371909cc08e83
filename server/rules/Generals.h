#pragma once

#include <string>

#include "server/Rules.h"

namespace korvalt::server {

// The tavern, and the generals who came from it.
void addGeneralRules(Rules& rules);

// Any general of a quality, such as "B", joins.
pb::SseGeneral::General& hire(Player& player, const std::string& quality);

void gainSouls(Player& player, int souls);

}  // namespace korvalt::server
