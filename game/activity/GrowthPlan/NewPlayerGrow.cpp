/*
 * Draws the growth plan on two tabs, one ladder of gifts for the lord's level and one for his
 * power. initPage() builds a page and puts it into pages_; after that, refresh() redraws the pages
 * built so far when the plan or the lord changes. On a page one step is open and shows its
 * progress and button, while the others are closed. The model decides what is taken, ready or
 * ahead; a page itself remembers just the step it last scrolled to.
 */
#include <algorithm>
#include <map>
#include <string>

#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/GrowthPlan/NewPlayerGrowModel.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/List.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *closedStep = "huodong_xinrenchengzhang_1", *openStep = "huodong_xinrenchengzhang_0";

using Ladder = GrowthPlan::Ladder;

const char* nameOf(Ladder ladder) { return ladder == GrowthPlan::Level ? "KV_Level_1" : "KV_Power"; }

int tabOf(Ladder ladder) { return ladder == GrowthPlan::Level ? 1 : 2; }

std::string termOf(const Row& step) {
    const int ladder = step.integer("NewerType");
    return phrase(nameOf(static_cast<Ladder>(ladder))) + " " + whole(step.integer("NewerTerm"));
}

void showClosed(const ListRow& row, const Row& step) {
    const bool isDone = NewPlayerGrowModel->goal(step) == Goal::Taken;
    row.text("missionLabel", termOf(step));
    // A step that is reached but must wait for an earlier one gets KV_GROW_NEXT, one not reached
    // KV_GROW_LATER.
    row.text("lianxudenglu", phrase(NewPlayerGrowModel->isReached(step) ? "KV_GROW_NEXT" : "KV_GROW_LATER"));
    row.show("lianxudenglu", !isDone);
    for (const char* part : {"completeImage", "completeLabel"}) row.show(part, isDone);
}

void showOpen(const ListRow& row, const Row& step) {
    const auto ladder = static_cast<Ladder>(step.integer("NewerType"));
    const int reached = NewPlayerGrowModel->reached(ladder), needed = step.integer("NewerTerm");
    const Goal goal = NewPlayerGrowModel->goal(step);
    row.text("mission_lable", termOf(step));
    row.text("mission_desc_lable", phrase(goal == Goal::Ahead ? "KV_Grow_NotComplete" : "KV_Grow_Complete"));
    row.text("jinduLabel", outOf(reached, needed));
    // The cast keeps the fraction: level 9 of 10 gives 0.9, where whole numbers would give 0.
    // Beyond the goal the bar stays at 1.0.
    row.progress("LoadingBar", std::min(1.0, static_cast<double>(reached) / needed));
    // Whether the button is free is asked per ladder, so an order in one ladder doesn't hold up
    // the other.
    showGoal(row, goal, NewPlayerGrowModel->orders.free(ladder),
             [ladder] { NewPlayerGrowModel->take(ladder); });
}

// The growth plan: a ladder of gifts for the lord's level, and one for his power. Done steps are marked, and
// the open one shows what is missing.
class NewPlayerGrow : public ActivityWindow {
public:
    NewPlayerGrow();

private:
    struct Step {
        Row row;
        bool isOpen = false;  // the next one, or the last one when all are done
        friend int keyOf(const Step& step) { return step.row.integer("Id"); }
    };
    struct Page {
        List<Step> steps;
        int open = 0;  // the number of the step that the player was led to
    };

    void initPage(View page, int tab) override;
    void refresh() override;
    static void refresh(GrowthPlan::Ladder ladder, Page& page);

    // Holds a ladder only after its page has been built, so refresh() can run before both are
    // there.
    std::map<GrowthPlan::Ladder, Page> pages_;
};

}  // namespace

// Opens on the power tab only when a gift is ready there and none for the level; otherwise on the
// level tab.
NewPlayerGrow::NewPlayerGrow()
    : ActivityWindow(*NewPlayerGrowModel, phrase("KV_Player_Grow"),
                     WindowTabs{.captions = {phrase("KV_Level_Grow"), phrase("KV_Power_Grow")},
                                .first = NewPlayerGrowModel->isReady(GrowthPlan::Power) &&
                                                 !NewPlayerGrowModel->isReady(GrowthPlan::Level)
                                             ? tabOf(GrowthPlan::Power)
                                             : tabOf(GrowthPlan::Level)}) {
    watch(UserData->changed, [this] { refresh(); });
}

void NewPlayerGrow::initPage(View page, int tab) {
    const Ladder ladder = tab == tabOf(GrowthPlan::Level) ? GrowthPlan::Level : GrowthPlan::Power;
    page.fillWith("huodong_xinrenchengzhang");
    showTimeLeft(page, "Label_Clone", ActivityData->endOf(ActivityId::GrowthPlan));
    page.onClick("tieshiBtn", [ladder] {
        const bool ofLevel = ladder == GrowthPlan::Level;
        AlertMsg->showExplanation(phrase(ofLevel ? "KV_Level_Grow_Desc" : "KV_Power_Grow_Desc"),
                                  phrase(nameOf(ladder)));
    });
    // The list must be in place before the refresh() below fills it.
    pages_[ladder].steps = {page.view("ScrollView"),
                            [](const Step& step) { return step.isOpen ? openStep : closedStep; }};
    refresh(ladder, pages_[ladder]);
}

void NewPlayerGrow::refresh() {
    for (auto& [ladder, page] : pages_) refresh(ladder, page);
    // Both tabs get their number, even one whose page hasn't been built.
    for (const Ladder ladder : {GrowthPlan::Level, GrowthPlan::Power})
        setTabTip(tabOf(ladder), NewPlayerGrowModel->waiting(ladder));
}

void NewPlayerGrow::refresh(Ladder ladder, Page& page) {
    std::vector<Step> steps;
    for (const Row& row : NewPlayerGrowModel->steps(ladder)) steps.push_back({row});
    const int next = NewPlayerGrowModel->openStep(ladder).integer("Id");
    // When all are taken, no step matches, and the last one is opened instead: with eight steps,
    // number 8.
    auto open = std::ranges::find(steps, next, [](const Step& step) { return keyOf(step); });
    if (open == steps.end()) --open;
    open->isOpen = true;
    const int number = static_cast<int>(open - steps.begin()) + 1;
    page.steps.show(steps, [](ListRow row, const Step& step) {
        row.text("LabelAtlas", std::to_string(row.number));
        showRewards(row, rewardsOf(step.row));
        step.isOpen ? showOpen(row, step.row) : showClosed(row, step.row);
    });
    // Page::open starts at 0, so the first drawing scrolls to the open step. Later ones scroll
    // only when that step changes, say from 5 to 8, and otherwise leave the list where the player
    // has moved it.
    if (std::exchange(page.open, number) != number) page.steps.reveal(number, 0.5f);
}

const NamedWindow named("NewPlayerGrow", opens<NewPlayerGrow>);

}  // namespace korvalt
