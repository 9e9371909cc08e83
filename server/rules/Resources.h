#pragma once

#include <cstdint>
#include <string>

#include "base/Table.h"
#include "server/Rules.h"

namespace korvalt::server {

// Food, wood, stone, iron and gold: they grow by what the city produces, as long as there is room.
void addResourceRules(Rules& rules);

// Pays what the columns "CostFood" to "CostGold" of a row ask for, so many times, or refuses the request. The
// prefix stands before the columns' names: "Train", "Upgrade".
void pay(Player& player, const Row& row, const std::string& prefix = "", int times = 1);
// Gives back half of such a price, for cancelled work.
void refund(Player& player, const Row& row, const std::string& prefix = "", int times = 1);

// How much of each resource is safe in a city.
std::int64_t shelteredIn(const pb::SseCity& city);
// What plunderers could take.
std::int64_t unprotected(const Player& player, pb::SseResource::Type resource);

// Whether there is room for more of a resource, so that it grows.
bool hasRoom(const Player& player, pb::SseResource::Type resource);

void payResource(Player& player, pb::SseResource::Type resource, std::int64_t amount);
inline void payGold(Player& player, std::int64_t gold) { payResource(player, pb::SseResource::GOLD, gold); }

// Adds to a resource, even if there is no room for it, as with rewards.
void gain(Player& player, pb::SseResource::Type resource, std::int64_t amount);

}  // namespace korvalt::server
