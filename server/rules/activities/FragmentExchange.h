#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// A chest has been opened.
void leaveFragments(Player& player, int number);

}  // namespace korvalt::server
