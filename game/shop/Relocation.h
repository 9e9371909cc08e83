#pragma once

#include "state/WorldData.h"

namespace korvalt {

// The player can move his city with an item, but only while no army is out.
bool mayRelocate();
// These ask whether he wants to: offerRelocation() to that place, Relocate() to a random one.
void offerRelocation(Tile tile);
void Relocate();

}  // namespace korvalt
