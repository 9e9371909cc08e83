#pragma once

#include "base/Yield.h"
#include "state/BuffData.h"
#include "state/ResourceData.h"

namespace korvalt {

// What panels tell of a resource beyond its amounts.
struct ResourceRow {
    Resource resource;
    const char* name;           // key of its text
    const char* upgradeTarget;  // key of the building that gives it more room
    const char* type;           // what its research, its boost and the player's marks about it are called
    int pType;                  // "type" of the items that bring it
    BuffType boost;
    const char* icon;
};
inline Resource keyOf(const ResourceRow& row) { return row.resource; }

// In the order of the panels.
inline constexpr ResourceRow cityRes[] = {
    {Resource::Gold, "KV_Gold", "KV_Castle", "ProduceGold", 10, BuffType::ProduceGold, "gold"},
    {Resource::Food, "KV_Food", "KV_FarmName", "ProduceFood", 11, BuffType::ProduceFood, "food"},
    {Resource::Iron, "KV_Iron", "KV_IronMine", "ProduceIron", 13, BuffType::ProduceIron, "iron"},
    {Resource::Wood, "KV_Wood", "KV_Sawmill", "ProduceWood", 12, BuffType::ProduceWood, "wood"},
    {Resource::Stone, "KV_Stone", "KV_Quarry", "ProduceStone", 14, BuffType::ProduceStone, "stone"},
};

// By the number that tables and messages give a resource; null for another.
constexpr const ResourceRow* cityResOf(int type) {
    for (const ResourceRow& row : cityRes)
        if (row.resource == Resource{type}) return &row;
    return nullptr;
}

}  // namespace korvalt
