#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// If the player has a buff of this type already, it lasts longer.
void giveBuff(Player& player, pb::SseBuff::Type type, int percent, int seconds);
// In percent; 0 without such a buff.
int buffBonus(const Player& player, pb::SseBuff::Type type);

}  // namespace korvalt::server
