#pragma once

#include "server/rules/Marches.h"

namespace korvalt::server {

// What an army does when it has reached its target: it fights whoever is there, plunders a city, holds a
// resource point, or helps an ally. If the target is gone, it turns back. Letters tell both sides.
void arrive(Player& player, March& march);

}  // namespace korvalt::server
