/*
 * Lets other rules note that the player has earned the general.
 */
#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// It doesn't check what was recruited, so the caller must. Outside the activity it does nothing.
void earnFirstGeneral(Player& player);

}  // namespace korvalt::server
