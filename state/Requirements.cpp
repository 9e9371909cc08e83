#include "state/Requirements.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "state/CityData.h"
#include "state/ResourceData.h"
#include "state/UserData.h"

namespace korvalt {

std::vector<Requirement> requirementsOf(const Row& row, std::string_view prefix, int times) {
    constexpr auto small = IconsConfig::Size::Small;
    std::vector<Requirement> requirements;
    const auto add = [&](std::string_view column, std::int64_t owned, std::string icon, int times,
                         bool isLevel) {
        const auto needed = static_cast<std::int64_t>(row.number(std::string(prefix) + std::string(column)));
        if (needed != 0)
            requirements.push_back({typeToText(column), std::move(icon),
                                    std::max<std::int64_t>(needed, 0) * times, owned, isLevel});
    };
    const auto addLevel = [&](std::string_view column, int owned, std::string icon) {
        add(column, owned, std::move(icon), 1, true);
    };
    const auto addCost = [&](std::string_view column, Resource resource, std::string_view icon) {
        add(column, ResourceData->value(resource), IconsConfig::resource(icon, small), std::max(times, 1),
            false);
    };
    addLevel("CastleLevel", CityData->level(Building::Castle), IconsConfig::building("Castle", small));
    addLevel(
        "BarrackLevel",
        GameDataCity::barracklevel(CityData->level(Building::Barrack), CityData->level(Building::Barrack2)),
        IconsConfig::building("Barrack", small));
    addLevel("UpgradePrestigeLevel", UserData->honorLevel(), IconsConfig::resource("prestige", small));
    addCost("CostFood", Resource::Food, "food");
    addCost("CostWood", Resource::Wood, "wood");
    addCost("CostIron", Resource::Iron, "iron");
    addCost("CostStone", Resource::Stone, "stone");
    addCost("CostGold", Resource::Gold, "gold");
    return requirements;
}

bool allMet(const std::vector<Requirement>& requirements) {
    return std::ranges::all_of(requirements, &Requirement::met);
}

void sortByUrgency(std::vector<Requirement>& requirements) {
    std::ranges::stable_sort(requirements, {}, [](const Requirement& requirement) {
        return std::pair(!requirement.isLevel, requirement.met());
    });
}

}  // namespace korvalt
