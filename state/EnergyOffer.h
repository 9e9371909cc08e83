#pragma once

#include "ui/View.h"

namespace korvalt {

// Asks whether the player wants to buy energy, or tells him why he can't.
void offerEnergy(const View& window);

}  // namespace korvalt
