/*
 * Fills a window with what can be built on one plot and orders the building the player picks.
 * initPage sets up the list and the part that opens below a choice; the watches on the city, its
 * orders and the resources refresh that list while the window is open. When the window has opened,
 * openedCallback may open a choice by itself. A tap on the button leads to build, which closes the
 * window first and sends the order after a short delay.
 */
#include "game/city/ResourceListWindow.h"

#include <utility>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/building/RequirementList.h"
#include "state/CityData.h"
#include "state/ResourceData.h"
#include "state/TechnologyData.h"
#include "state/VipData.h"
#include "ui/Layers.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* buildButton = "anniu2";

// Seconds after which the closing window has left the screen.
constexpr float leaves = 0.2f;

// Plot 101 gives just the farm, plot 204 the other three. The order matters, because guidedChoice
// names a choice by its place here.
std::vector<Building> choicesFor(int plot) {
    if (plot < 200) return {Building::Farm};
    return {Building::Sawmill, Building::Quarry, Building::Mine};
}

// The choice at which the guide points now; 0 for none.
int guidedChoice() {
    // Each step goes with a place in the list of choicesFor, counted from 1: step {5, 4} gives 2,
    // the quarry.
    constexpr std::pair<GuideStep, int> steps[] = {{{5, 2}, 1}, {{5, 4}, 2}, {{5, 6}, 3}};
    for (const auto& [step, choice] : steps)
        if (Config->guideStep == step) return choice;
    return 0;
}

}  // namespace

ResourceListWindow::ResourceListWindow(const WindowTarget& about)
    : BaseWindow(WindowTabs{{phrase("KV_Build")}}, phrase("KV_Build_RES")), plot_(about.building) {
    watch(CityData->changed, [this] {
        if (CityData->at(plot_).type != Building::None) return close();  // the plot is taken
        choices_.refresh();
    });
    watch(CityData->orders.changed, [this] { choices_.refresh(); });
    watch(ResourceData->grown, [this] { choices_.refresh(); });
}

void ResourceListWindow::initPage(View page, int) {
    choices_ = {page.fillWith("ziyuan_xuanze").view("list"), "d_ziyuan_jianzhu"};
    choices_.opens("toggleBtn", "x_res", [this](ListRow part, Building field) {
        const RequirementList needs(part, RequirementRows::Lines);
        // A field whose first level has no building time in its row gets no button.
        part.show(buildButton, levelRow(field, 1).number("UpgradeSec") > 0);
        part.onClick(buildButton, [this, field] { build(field); });
        return [=, plot = plot_] {
            // Evaluated before the orders are looked at, so that the requirements are drawn even
            // while an order keeps the button off.
            const bool met = needs.show(requirementsOf(levelRow(field, 1)));
            part.enable(buildButton, met && CityData->orders.free(plot));
        };
    });
    choices_.show(choicesFor(plot_), [](ListRow row, Building field) {
        const Row first = levelRow(field, 1);
        row.text("name", titleOf(field));
        row.text("descText", description(field, 1));
        row.text("timeText", durationText(TechnologyData->buildingTime(first.number("UpgradeSec"))));
        row.icon("ImageView_tu", IconsConfig::building(nameOf(field), IconsConfig::Size::Small));
    });
}

void ResourceListWindow::openedCallback() {
    const bool isOnlyOne = choicesFor(plot_).size() == 1;
    // A single choice is opened at once, whatever the guide says. A 0 from guidedChoice leaves the
    // list closed.
    if (const int choice = isOnlyOne ? 1 : guidedChoice()) toExpand(choice);
}

void ResourceListWindow::build(Building field) {
    // Without a free queue the window stays open and nothing is ordered.
    if (!VipData->requireFreeQueue(Queue::Build)) return;
    // The order waits on the bottom layer, not on this window, and holds copies of the plot and
    // the field, so it needs nothing of the closing window.
    close();
    (*Layers)[Layer::Bottom].after(leaves, [plot = plot_, field] { CityData->build(plot, field); });
}

const NamedWindow named("ResourceListWindow", opens<ResourceListWindow>);

}  // namespace korvalt
