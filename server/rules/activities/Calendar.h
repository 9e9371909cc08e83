#pragma once

#include "base/ActivityDates.h"
#include "server/Rules.h"

namespace korvalt::server {

// Whether an activity, a row of the table "Activity", runs at the player's time and in his region. Always
// false for those with `Display` 0, which have a state of their own that says so.
bool isRunning(const Player& player, int activity);
// Refuses the request when the activity has ended or hasn't begun.
void requireRunning(const Player& player, int activity);
// When an activity runs in the player's region.
Span datesOf(const Player& player, int activity);
// Which of its days it is, from 1; 0 while it doesn't run.
int dayOf(const Player& player, int activity);

}  // namespace korvalt::server
