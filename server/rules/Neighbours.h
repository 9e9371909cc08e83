#pragma once

#include "server/Land.h"
#include "server/player.pb.h"

namespace korvalt::server {

// Gives a new player what a neighbour has who has always lived there: a city, a general and a defence, as his
// level lets expect.
void inherit(Player& neighbour, const Land::Tile& city);

}  // namespace korvalt::server
