#pragma once

namespace korvalt::server {

class Rules;

// Every timed activity.
void addActivityRules(Rules& rules);

}  // namespace korvalt::server
