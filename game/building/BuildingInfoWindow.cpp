/*
 * Collects what a building level needs, sorts it by urgency and hands it to a RequirementList,
 * which shows it in the dialog.
 */
#include "game/building/BuildingInfoWindow.h"

namespace korvalt {

BuildingInfoWindow::BuildingInfoWindow(const Row& level)
    : Dialog("sec_jianzhu_xiangqing", {.tapCloses = true}) {
    closeWith("closeBtn");
    std::vector<Requirement> requirements = requirementsOf(level);
    sortByUrgency(requirements);
    RequirementList(*this).show(std::move(requirements));
}

void BuildingInfoWindow::alert(const Row& level) {
    DialogManager->close<BuildingInfoWindow>();
    open<BuildingInfoWindow>(level);
}

}  // namespace korvalt
