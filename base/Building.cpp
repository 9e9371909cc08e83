/*
 * Maps building types to their names, and tells from the castle's row which plots of the outer
 * ranges can be used.
 */
#include "base/Building.h"

#include <algorithm>
#include <utility>

namespace korvalt {

std::string_view nameOf(Building type) {
    using enum Building;
    constexpr std::pair<Building, std::string_view> names[] = {
        {Castle, "Castle"}, {MFactory, "MFactory"}, {Barrack, "Barrack"}, {Barrack2, "Barrack2"},
        {Union, "Union"},   {Forge, "Forge"},       {Academy, "Academy"}, {Depot, "Depot"},
        {Depot2, "Depot2"}, {Depot3, "Depot3"},     {Farm, "Farm"},       {Sawmill, "Sawmill"},
        {Quarry, "Quarry"}, {Mine, "Mine"},         {Pata, "Pata"}};
    // The numbers jump from 10 to 101, so the name is searched by value. A type that has no pair
    // here gets the empty name.
    const auto* const found = std::ranges::find(names, type, &std::pair<Building, std::string_view>::first);
    return found == std::end(names) ? "" : found->second;
}

bool isOpenPlot(int plot, const Row& castle) {
    // With a LandNum of 3, plots 201 to 203 are open. Plots up to 100 never are.
    return plot > 200 ? plot <= 200 + castle.integer("LandNum")
                      : plot > 100 && plot <= 100 + castle.integer("SpecialLandNum");
}

}  // namespace korvalt
