#pragma once

#include "base/ActivityDates.h"
#include "server/Rules.h"

namespace korvalt::server {

// A row of the table "Activity", at the player's time and in his region. Those with `Display` 0 are told by
// their own state, not by this.
bool isRunning(const Player& player, int activity);
// Refuses what has ended, or hasn't begun.
void requireRunning(const Player& player, int activity);
// When it runs there.
Span datesOf(const Player& player, int activity);
// Which of its days it is, from 1; 0 while it doesn't run.
int dayOf(const Player& player, int activity);

}  // namespace korvalt::server
