/*
 * Fits SoldierWindow to the forge, where idle soldiers of one kind are turned into the next. The
 * rows show the kind that results, but time, stock and order go by the kind it is made from, whose
 * Id is one lower.
 */
#include "game/army/SmithyWindow.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The kind of soldiers that the forge turns into this one.
int sourceOf(const Row& soldier) { return soldier.integer("Id") - 1; }

}  // namespace

SmithyWindow::SmithyWindow()
    : SoldierWindow(Building::Forge, {"KV_UPGRADE", "KV_UPGRADING", "KV_SMITHY_EMPTY_TIP"}) {}

// The barracks level is looked at first, so a missing forge is named only when the barracks
// suffice.
std::string SmithyWindow::closedBecause(const Row& soldier) const {
    const int opensAt = soldier.integer("BarrackLevel");
    if (opensAt > CityData->barracks()) return phrase("KV_Barrack_needLevel", opensAt);
    return construction().level > 0 ? "" : phrase("KV_SMITHY_NOT_BUILT");
}

std::vector<Requirement> SmithyWindow::needs(const Row& soldier, int number) const {
    const Row source = DBCManager->get("Soilder", sourceOf(soldier));
    std::vector<Requirement> needs = requirementsOf(soldier, "Upgrade", number);
    // Goes in before the first requirement that is not a level, or at the end if there are levels
    // only.
    needs.insert(std::ranges::find(needs, false, &Requirement::isLevel),
                 {phrase("KV_FREE_SOLDIER", phrase(source.text("Name"))),
                  IconsConfig::soldier(source.text("icon_small"), IconsConfig::Size::Small), number,
                  SoilderData->idle(sourceOf(soldier))});
    return needs;
}

int SmithyWindow::seconds(const Row& soldier, int number) const {
    return SoilderData->forgingTime(sourceOf(soldier), number);
}

// With 30 idle the most is 30, with 250 it is 100, and with none it is 0.
int SmithyWindow::most(const Row& soldier) const {
    return std::min(mostAtOnce, SoilderData->idle(sourceOf(soldier)));
}

bool SmithyWindow::order(const Row& soldier, int number) {
    return SoilderData->upgrade(sourceOf(soldier), number);
}

const NamedWindow named("SmithyWindow", opens<SmithyWindow>);

}  // namespace korvalt
