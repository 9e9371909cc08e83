#pragma once

#include "ui/View.h"

namespace korvalt {

// Asks whether the player buys energy, where he lacks it or wants more; or says why he can't.
void offerEnergy(const View& window);

}  // namespace korvalt
