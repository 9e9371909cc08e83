#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "server/Land.h"
#include "server/Rules.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

// Gives a neighbour who becomes a player what he would have after living there for long: a city, a general
// and a defence that fit his level.
void inherit(Player& neighbour, const Land::Tile& city);

// Raises a neighbour by a level, and with him his city, general and defence.
void growUp(Player& neighbour);

// What others know of a neighbour before anybody looks for him. Once he is a player, he has the same, but his
// power may differ a little.
int powerOfNeighbour(const Land::Tile& city);
int prestigeOfNeighbour(const Land::Tile& city);
int starsOfNeighbour(const Land::Tile& city);   // in the campaign, which he doesn't play
int floorsOfNeighbour(const Land::Tile& city);  // in the tower, likewise
// How much of a resource he gathers in so many seconds.
std::int64_t gatheredByNeighbour(const Land::Tile& city, int resource, int seconds);
pb::SseGeneral::General generalOfNeighbour(const Land::Tile& city);

// The uid of the nearest neighbour of the lord who suits; empty when nobody does.
std::string nearestNeighbour(const Player& lord, const std::function<bool(const Land::Tile&)>& suits);

// The army that a neighbour leads elsewhere, such as in the arena.
Army armyOfNeighbour(int level);

// Lets all soldiers who are at home defend the city.
void standGuard(Player& neighbour);

// Notes who has attacked a neighbour, so that he strikes back. For lords who are played by people, this does
// nothing.
void provoke(Player& lord, const Player& attacker);

}  // namespace korvalt::server
