#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Table.h"

namespace korvalt {

// What can stand in the city, by its number on the wire. An inner building stands there once, with that
// number as its construction id; the resource fields stand on plots, whose ids begin at 101 and 201.
enum class Building {
    None = 0,
    Castle,
    MFactory,
    Barrack,
    Barrack2,
    Union,
    Forge,
    Academy,
    Depot,
    Depot2,
    Depot3,
    Farm = 101,
    Sawmill = 201,
    Quarry,
    Mine,
    Pata = 10001,  // the door to the campaign, which the server doesn't know
};

// Of an inner building; a field's is its plot.
constexpr int idOf(Building building) { return static_cast<int>(building); }

constexpr bool isField(Building type) { return type >= Building::Farm && type <= Building::Mine; }

// "Castle": also its table's name and its picture's.
std::string_view nameOf(Building type);
// What the player reads.
std::string titleOf(Building type);
// What it gives at a level; of what isn't built yet, at the first.
std::string description(Building type, int level);

// What a level brings that the one before it hasn't: "Storage +39K", "New: Forge".
std::vector<std::string> gains(Building type, int level);

// What that level costs, needs and gives; an empty row above the top level.
Row levelRow(Building type, int level);
int topLevel(Building type);

}  // namespace korvalt
