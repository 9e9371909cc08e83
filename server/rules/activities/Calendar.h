#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// A row of the table "Activity", at the player's time and in his region. Those with `Display` 0 are told by
// their own state, not by this.
bool isRunning(const Player& player, int activity);
// Refuses what has ended, or hasn't begun.
void requireRunning(const Player& player, int activity);

}  // namespace korvalt::server
