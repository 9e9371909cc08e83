/*
 * Runs the page that raises a building by a level. Its centre is refresh(), which reads the
 * building anew and redraws the page, both when the page is made and when the city, the resources
 * or the orders change. The page shows work under way, the needs of the next level, or a sign that
 * the top is reached. Taps only pass orders to CityData.
 */
#include "game/building/BuildingWindow.h"

#include <algorithm>
#include <utility>

#include "base/Format.h"
#include "base/Language.h"
#include "game/building/Work.h"
#include "state/ResourceData.h"
#include "state/TechnologyData.h"
#include "state/VipData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The panel's buttons.
constexpr const char *cancelButton = "anniu1", *upgradeButton = "anniu2", *demolishButton = "anniu3",
                     *speedUpButton = "btnSpeedUp";
constexpr const char *buildingPicture = "ImageView_tu", *workBox = "jindutiao",
                     *topSign = "jianzhu_cailiao_top_tip", *needsBox = "jianzhu_cailiao";

constexpr GuideStep orderOfBarracks{1, 2};  // the guide's next step begins in the city

// The page for raising the building comes before the tabs that a derived class adds.
WindowTabs tabs(std::vector<std::string> more, int first) {
    more.insert(more.begin(), phrase("KV_Build"));
    return {std::move(more), {}, first};
}

}  // namespace

BuildingWindow::BuildingWindow(const WindowTarget& about, std::vector<std::string> moreTabs, int firstTab)
    : BaseWindow(tabs(std::move(moreTabs), firstTab), ""), id_(about.building) {
    watch(CityData->changed, [this] { refresh(); });
    // Growing resources can meet a need while the window is open, and the upgrade button must
    // follow.
    watch(ResourceData->grown, [this] { refresh(); });
    watch(CityData->orders.changed, [this] { refresh(); });
}

void BuildingWindow::postInit() {
    refresh();
    // The refresh closes the window if the building is gone. The rest of the setup is then
    // skipped.
    if (isOpened()) BaseWindow::postInit();
}

void BuildingWindow::initPage(View page, int) {
    panel_ = page.fillWith(isField(construction().type) ? "jianzhu_resource" : "jianzhu_chengbao");
    // Bound to the new panel before refresh() below, which fills both.
    needs_ = RequirementList(panel_);
    panel_.onClick(upgradeButton, [this] { upgrade(); });
    panel_.onClick(demolishButton, [this] {
        ask({"destroy_building", titleOf(construction().type)},
            {.ok = [this] { CityData->demolish(id_); }, .destroys = true});
    });
    refresh();
}

void BuildingWindow::upgrade() {
    // The order is given only if a queue is free. If either check fails, the window stays open,
    // even during the guide.
    if (!VipData->requireFreeQueue(Queue::Build) || !CityData->upgrade(id_)) return;
    if (Config->guideStep == orderOfBarracks) close();
}

void BuildingWindow::refresh() {
    const Construction building = construction();
    if (building.type == Building::None) return close();  // it has been demolished
    const bool stands = building.level > 0;
    setTitle(titleOf(building.type), stands ? "(" + levelText(building.level) + ")" : "");
    // The watchers can call this before the page exists. Until then only the title can be set.
    if (!panel_) return;

    panel_.text("Label_mingcheng", titleOf(building.type));
    panel_.text("TextArea_miaoshu", description(building.type, building.level));
    panel_.icon(buildingPicture, picture());

    const Row next = CityData->nextLevel(id_);
    // Needs and buttons are for a building that has a next level and isn't being worked on. With
    // neither work nor a next level, the top sign shows instead.
    const bool works = showWork(building), rests = next && !works;
    // At level 0 nothing stands yet, so there are no two levels to compare.
    panel_.show("levels", next && stands);
    panel_.text("level/Label", std::to_string(building.level));
    panel_.text("next/Label", std::to_string(building.level + 1));
    std::string brings;
    for (const std::string& gain : gains(building.type, building.level + 1))
        brings += (brings.empty() ? "" : "\n") + gain;
    panel_.text("gains", brings);
    panel_.fitHeight("levels", "gains");
    panel_.show(topSign, !next && !works);
    panel_.show(needsBox, rests);
    panel_.show(upgradeButton, rests);
    // Only fields can be demolished, and only from the resource scene. An order on the field
    // disables the button but leaves it visible.
    panel_.show(demolishButton, rests && isField(building.type) && Config->scene == SceneKind::Resource);
    panel_.enable(demolishButton, CityData->orders.free(id_));
    // Hidden first, because showNeeds() runs only in one of the states and shows it again if time
    // is saved.
    panel_.show("saved", false);
    if (rests) showNeeds(building, next);
}

std::string BuildingWindow::picture() const {
    return "icon/res/Icon_" + std::string(nameOf(construction().type)) + ".png";
}

void BuildingWindow::showNeeds(const Construction& building, const Row& next) {
    const double seconds = next.number("UpgradeSec"), shortened = TechnologyData->buildingTime(seconds);
    panel_.text("ImageView_shijian/Label", durationText(shortened));
    panel_.centre(upgradeButton);
    // 600 seconds shortened to 540 save 60. Less than one second isn't worth a label, so it stays
    // hidden.
    const double saved = std::max(0., seconds - shortened);
    panel_.text("lblReduceTime",
                phrase("KV_BUILD_REDUCE_TIME", durationText(saved, TimeUnits::Words, false)));
    panel_.show("saved", saved >= 1);
    panel_.text(upgradeButton, phrase(building.level == 0 ? "KV_Building" : "KV_UPGRADE"));
    // The button now raises it to another level. A tap that was meant for the last one mustn't order it.
    if (std::exchange(level_, building.level) != building.level) panel_.get(upgradeButton).comeAnew();

    std::vector<Requirement> requirements = requirementsOf(next);
    sortByUrgency(requirements);
    const bool met = needs_.show(std::move(requirements));
    // Needs that are met aren't enough: an order already on this building also keeps the button
    // off.
    panel_.enable(upgradeButton, met && CityData->orders.free(id_));
}

bool BuildingWindow::showWork(const Construction& building) {
    // The work leads to the next level, so a building at level 4 shows 5 here.
    panel_.view(workBox).text("work", phrase("KV_BUILDING_LEVEL", building.level + 1));
    // The namespace is needed, as this method hides the free function of the same name. The result
    // tells refresh() whether work is under way.
    return korvalt::showWork(panel_, upgradeOf(id_), {workBox, speedUpButton, cancelButton});
}

const NamedWindow factory("MFactoryWindow", opens<BuildingWindow, idOf(Building::MFactory)>);
const NamedWindow warehouse("WarehouseWindow", opens<BuildingWindow, idOf(Building::Depot)>);
// Names no building, unlike the two above: which field it is comes with the window's target.
const NamedWindow field("ResourceWindow", opens<BuildingWindow>);

}  // namespace korvalt
