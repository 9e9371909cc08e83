#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "server/Land.h"
#include "server/Rules.h"
#include "server/rules/Battle.h"

namespace korvalt::server {

// Gives a new player what a neighbour has who has always lived there: a city, a general and a defence, as his
// level lets expect.
void inherit(Player& neighbour, const Land::Tile& city);

// He rises a level, and his city, general and defence with him.
void growUp(Player& neighbour);

// What others know of him before anybody looks for him, and what he has then. His power is about right.
int powerOfNeighbour(const Land::Tile& city);
int prestigeOfNeighbour(const Land::Tile& city);
int starsOfNeighbour(const Land::Tile& city);   // in the campaign, which he doesn't play
int floorsOfNeighbour(const Land::Tile& city);  // in the tower, likewise
// Of a resource, in so many seconds.
std::int64_t gatheredByNeighbour(const Land::Tile& city, int resource, int seconds);
pb::SseGeneral::General generalOfNeighbour(const Land::Tile& city);

// The uid of the one who lives nearest to the lord, of those who suit; empty when nobody does.
std::string nearestNeighbour(const Player& lord, const std::function<bool(const Land::Tile&)>& suits);

// The army that he leads elsewhere, such as in the arena.
Army armyOfNeighbour(int level);

// All who are at home defend the city.
void standGuard(Player& neighbour);

// Notes who has attacked him. Other players do as they please.
void provoke(Player& lord, const Player& attacker);

}  // namespace korvalt::server
