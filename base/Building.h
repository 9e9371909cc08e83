#pragma once

#include <array>
#include <string_view>

#include "base/Table.h"

namespace korvalt {

// The buildings of the city, with their numbers on the wire. There is one of each inner building, and its
// number is its construction id too. Resource fields stand on plots, whose ids begin at 101 and 201.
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
    Pata = 10001,  // the entrance to the campaign; the server doesn't know this building
};

// The construction id of an inner building. A field has that of its plot instead.
constexpr int idOf(Building building) { return static_cast<int>(building); }

constexpr bool isField(Building type) { return type >= Building::Farm && type <= Building::Mine; }

// Such as "Castle", which is also the name of its table and its picture. Empty for what isn't a building.
std::string_view nameOf(Building type);

// Whether a field may be built on this plot. The row of the castle's level says how many plots are open.
bool isOpenPlot(int plot, const Row& castle);

// A level that the tables demand before something can be built or trained: the column that demands it (a
// table may put a prefix such as "Train" before its name), its name and icon for the player, and the level
// that the player has reached.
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
