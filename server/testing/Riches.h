#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Makes a lord who owns some of everything: a high castle with all around it, soldiers idle and wounded,
// generals and equipment of each quality, items, researches, and work under way wherever the city can be at
// something.
void enrich(Player& player);

}  // namespace korvalt::server
