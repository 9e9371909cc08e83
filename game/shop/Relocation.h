#pragma once

#include "state/WorldData.h"

namespace korvalt {

// The player moves his city, for an item and while no army is out.
bool mayRelocate();
// Asks whether he wants to: to that place, or to one of chance.
void offerRelocation(Tile tile);
void Relocate();

}  // namespace korvalt
