#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// What lords show each other in the chat: a battle, or how powerful they are.
void addSharingRules(Rules& rules);

}  // namespace korvalt::server
