#pragma once

#include <string_view>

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

constexpr bool isField(Building type) { return type >= Building::Farm && type <= Building::Mine; }

// "Castle": also its table's name, its picture's and, after "KV_", the key of the name that the player reads.
std::string_view nameOf(Building type);

// What that level costs, needs and gives; an empty row above the top level.
Row levelRow(Building type, int level);
int topLevel(Building type);

}  // namespace korvalt
