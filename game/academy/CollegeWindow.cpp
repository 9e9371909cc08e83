/*
 * Fills the academy's research page with a single list of technologies and gives the order to
 * research one. A technology with a timed action gets the row that shows work, any other the row
 * that offers a choice and can be opened for its costs. initPage() sets up the list and the opened
 * part, refresh() sorts and fills the rows, and research() closes the opened part and scrolls to
 * the top. News of technologies or the city leads to a full refresh().
 */
#include "game/academy/CollegeWindow.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "base/Format.h"
#include "base/IconsConfig.h"
#include "base/Language.h"
#include "game/building/RequirementList.h"
#include "game/building/Work.h"
#include "state/ResourceData.h"
#include "state/VipData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Seconds that the opened row is given to close before the list scrolls.
constexpr float rowCloses = 0.35f;

// The first button is in the opened part, the second on the row itself.
constexpr const char *researchButton = "anniu2", *toggle = "toggleBtn";

// Null means that the technology is neither in research nor in the queue. The order, the layout
// and the filling of a row all depend on this.
const TimedAction* workOn(Technology type) { return TechnologyData->actions().find(static_cast<int>(type)); }

// Technologies in research come first, the one that takes longest at the top; then those that wait in the
// queue, then the others.
std::vector<Technology> inOrder() {
    std::vector<Technology> types = TechnologyData->all();
    // The keys are compared in descending order: ends at 500 and 300, one that waits with time 0
    // and one without work give (true, 500), (true, 300), (true, 0), (false, 0). Equal keys keep
    // the order of all(), because the sort is stable.
    std::ranges::stable_sort(types, std::greater(), [](Technology type) {
        const TimedAction* work = workOn(type);
        return std::pair(work != nullptr, work ? work->time : 0);
    });
    return types;
}

// Needs a technology that has work, since the action is used without a check for null.
void showWorkOn(const ListRow& row, Technology type) {
    row.text("level", levelStep(TechnologyData->level(type)));
    showWork(row, researchOf(type), {.bar = "jindu"});
    // Only research that has begun can be hurried; one that waits in the queue has no such button.
    row.show("speedUpBtn", !workOn(type)->waits());
}

// Exactly one of three states shows: top level, locked, or open for research. A row that needs
// academy level 10 is locked at level 3 and open at 10.
void showChoice(const ListRow& row, Technology type) {
    const int academy = TechnologyData->row(type).integer("AcademyLevel");
    const bool top = TechnologyData->isTopLevel(type);
    // The top level is tested first, so a finished technology is never shown as locked.
    const bool locked = !top && CityData->level(Building::Academy) < academy;
    row.text("level", levelText(TechnologyData->level(type)));
    row.text("secText", durationText(TechnologyData->researchTime(type)));
    row.text("infoTxt", phrase("KV_Research_needLevel", academy));
    row.text("topTxt", phrase("KV_Technology_Top_level"));
    row.show("shijian", !top && !locked);
    row.show("Panel_3", locked);
    row.show("topTxt", top);
    row.show(toggle, !top && !locked);
    row.enable(toggle, !top && !locked);
}

}  // namespace

CollegeWindow::CollegeWindow() : BuildingWindow(Building::Academy, {phrase("KV_RESEARCH")}) {
    watch(*TechnologyData, [this] { refresh(); });
    watch(CityData->changed, [this] { refresh(); });
    // More resources change neither the order nor the layout of the rows, so nothing is sorted
    // anew.
    watch(ResourceData->grown, [this] { technologies_.refresh(); });
}

void CollegeWindow::initPage(View page, int tab) {
    if (tab != Research) return BuildingWindow::initPage(page, tab);
    // Must make the same distinction as refresh(), because showWorkOn() and showChoice() fill
    // widgets of different layouts.
    const auto layout = [](Technology type) { return workOn(type) ? "research_work" : "d_yanjiu_daxue"; };
    technologies_ = {addItemsPanel(page, "icon/res/Icon_Academy.png"), layout, {.moves = true}};
    technologies_.opens(toggle, "x_daxue", [this](ListRow part, Technology type) {
        const RequirementList costs(part, RequirementRows::Lines);
        part.onClick(researchButton, [this, type] { research(type); });
        // The returned function keeps copies of the part, the costs and the type, since these
        // locals are gone when it runs.
        return [=] {
            const bool met = costs.show(requirementsOf(TechnologyData->nextLevel(type)));
            part.text("TextArea",
                      phrase(TechnologyData->row(type).text("text"), TechnologyData->effect(type)));
            // Besides the costs, no order for this technology may be under way; otherwise a second
            // tap could send it again.
            part.enable(researchButton, met && TechnologyData->orders.free(static_cast<int>(type)));
        };
    });
    refresh();
    // While the guide leads, the list stays still, so that the widgets it points at don't move
    // away.
    if (Config->guideStep) technologies_.setScrollEnabled(false);
}

void CollegeWindow::refresh() {
    // Once a technology has work, its row no longer offers a choice, so the opened part closes
    // before the rows are shown in their new order.
    if (const Technology* open = technologies_.opened(); open && workOn(*open)) technologies_.close();
    technologies_.show(inOrder(), [](ListRow row, Technology type) {
        const Row technology = TechnologyData->row(type);
        row.icon("icon", IconsConfig::technology(technology.text("Icon")));
        row.text("nameText", phrase(technology.text("Name")));
        workOn(type) ? showWorkOn(row, type) : showChoice(row, type);
        row.placeBehind("nameText", "level");
    });
}

void CollegeWindow::research(Technology type) {
    // The queue is checked first, so no order goes out without a free one. If either step fails,
    // the row stays open.
    if (!VipData->requireFreeQueue(Queue::Research) || !TechnologyData->develop(type)) return;
    technologies_.close();
    // The research will appear in the first row.
    root().after(rowCloses, whileOpen([this] { technologies_.reveal(1, 0.3f); }));
}

const NamedWindow named("CollegeWindow", opens<CollegeWindow>);

}  // namespace korvalt
