#pragma once

#include <array>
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

// Of an inner building; a field's is its plot.
constexpr int idOf(Building building) { return static_cast<int>(building); }

constexpr bool isField(Building type) { return type >= Building::Farm && type <= Building::Mine; }

// "Castle": also its table's name and its picture's. Empty for what isn't a building.
std::string_view nameOf(Building type);

// The plots of fields are open up to some number, by the row of the castle's level.
bool isOpenPlot(int plot, const Row& castle);

// A level that rows of tables ask for before work begins, in a column that may stand behind a prefix such as
// "Train": how the player sees it, and what he has reached.
struct NeededLevel {
    const char *column, *name, *icon;
    int reached;
};
constexpr std::array<NeededLevel, 3> neededLevels(int castle, int barracks, int prestige) {
    return {{{"CastleLevel", "KV_Castle", "icon/res/Icon_Castle_icon.png", castle},
             {"BarrackLevel", "KV_Barrack", "icon/res/Icon_Barrack_icon.png", barracks},
             {"UpgradePrestigeLevel", "KV_Prestige", "icon/res/prestige_small.png", prestige}}};
}

}  // namespace korvalt
