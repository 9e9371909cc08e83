/*
 * Enters each activity in ActivityData under its name, passes its changes on as activityFlash, and
 * remembers by that name whether it was seen today.
 */
#include "game/activity/TimedActivity.h"

#include "base/Dates.h"
#include "game/activity/ActivityData.h"

namespace korvalt {

TimedActivity::TimedActivity(std::string_view name) : name_(name) {
    ActivityData->add(name_, *this);
    watch(changed, [] { Config->dispather.send(activityFlash); });
}

bool TimedActivity::isSeenToday() const { return wasSeenToday(name_); }

void TimedActivity::markSeen() {
    if (!isSeenToday()) markSeenToday(name_);
}

}  // namespace korvalt
