/*
 * Lists what a row of a table demands beside what the player has, for levels and for the five
 * resources. `requirementsOf()` builds the list from the current state of the models, so it must
 * be built anew when they change. `allMet()` and `sortByUrgency()` then work on the list alone.
 */
#include "state/Requirements.h"

#include <algorithm>

#include "base/IconsConfig.h"
#include "base/Language.h"
#include "state/CityData.h"
#include "state/CityRes.h"
#include "state/UserData.h"

namespace korvalt {

std::vector<Requirement> requirementsOf(const Row& row, const std::string& prefix, int times) {
    std::vector<Requirement> requirements;
    const auto add = [&](const char* column, int times, Requirement need) {
        const auto asked = static_cast<std::int64_t>(row.number(prefix + column));
        // A column with 0 asks for nothing and is left out. A negative number stays in the list
        // with 0 needed, and `met()` then still wants the player to own something. The product is
        // counted in 64 bits: a cost of 200 for 3 gives 600.
        need.needed = std::max<std::int64_t>(asked, 0) * times;
        if (asked != 0) requirements.push_back(std::move(need));
    };
    for (const NeededLevel& level :
         neededLevels(CityData->level(Building::Castle), CityData->barracks(), UserData->honorLevel()))
        add(level.column, 1,
            {.name = phrase(level.name), .icon = level.icon, .owned = level.reached, .isLevel = true});
    for (const auto& [column, resource] : {std::pair("CostFood", Resource::Food),
                                           {"CostWood", Resource::Wood},
                                           {"CostIron", Resource::Iron},
                                           {"CostStone", Resource::Stone},
                                           {"CostGold", Resource::Gold}}) {
        const ResourceRow& look = *cityResOf(static_cast<int>(resource));
        add(column, std::max(times, 1),
            {.name = phrase(look.name),
             .icon = IconsConfig::resource(look.icon, IconsConfig::Size::Small),
             .owned = ResourceData->value(resource)});
    }
    return requirements;
}

// An empty list counts as met.
bool allMet(const std::vector<Requirement>& requirements) {
    return std::ranges::all_of(requirements, &Requirement::met);
}

void sortByUrgency(std::vector<Requirement>& requirements) {
    // False sorts before true, so the order is lacking levels, met levels, lacking costs, met
    // costs. The stable sort keeps the order of `requirementsOf()` within each group.
    std::ranges::stable_sort(requirements, {}, [](const Requirement& requirement) {
        return std::pair(!requirement.isLevel, requirement.met());
    });
}

}  // namespace korvalt
