#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// There will be one more gift when he comes again on another day.
void announceNextDay(Player& player);

}  // namespace korvalt::server
