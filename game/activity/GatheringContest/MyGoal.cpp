/*
 * Draws a row for each resource with the progress towards its next goal, and inside an opened row
 * the goals with their buttons. All of it is read from CollectBigFightModel on each refresh, and a
 * tap on a button goes back there as an order. Opening or closing a row refreshes too, because the
 * flash depends on which row is open.
 */
#include "game/activity/GatheringContest/MyGoal.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/GatheringContest/CollectBigFightModel.h"
#include "state/CityRes.h"
#include "ui/EffectFactory.h"
#include "ui/Rewards.h"

namespace korvalt {
namespace {

void showResource(const ListRow& row, int resource, bool isOpen) {
    const ResourceRow& kind = *cityResOf(resource);
    const std::vector<GatheringGoal> goals = CollectBigFightModel->goals(resource);
    // Without goals there is no last amount to fall back on, and back() must not be called on an
    // empty vector.
    if (goals.empty()) return;
    // The bar runs towards the first goal still ahead, or the last one when all are reached. With
    // 200000 of wood and the third of eight goals at 500000, it stands at 0.4 and the text says 2
    // of 8. This count needs amounts that rise with the id.
    const auto next = std::ranges::find(goals, Goal::Ahead, &GatheringGoal::state);
    const double needed = next == goals.end() ? goals.back().amount : next->amount;
    const auto total = static_cast<double>(CollectBigFightModel->total(resource));
    row.icon("icon", IconsConfig::resource(kind.icon));
    row.text("name", phrase("KV_CBF_GOAL_PROGRESS", phrase(kind.name),
                            outOf(next - goals.begin(), std::ssize(goals))));
    // The sum may go beyond the last goal, but the bar ends at 1.
    row.progress("LoadingBar", std::min(1.0, total / needed));
    row.text("jinduLabel", shortNumber(total) + "/" + shortNumber(needed));
    // An open row shows its waiting rewards itself, so only a closed one flashes.
    row.effect("effect", Effect::Flash, !isOpen && CollectBigFightModel->ready(resource) > 0);
}

void showGoals(const List<GatheringGoal>& goals, int resource) {
    goals.show(CollectBigFightModel->goals(resource), [resource](ListRow row, const GatheringGoal& goal) {
        row.text("amount", phrase("KV_CFG_GOAL_LBL", shortNumber(goal.amount)));
        showRewards(row, {goal.reward});
        showGoal(row, goal.state, CollectBigFightModel->orders.free(resource),
                 [=, id = goal.id] { CollectBigFightModel->take(resource, id); });
    });
}

}  // namespace

MyGoal::MyGoal(const View& page)
    : resources_(page.fillWith("huodong_yewaicaiji_3").view("ScrollView"), "huodong_yewaicaiji_3_0") {
    resources_.opens("toggleBtn", "huodong_yewaicaiji_3_1", [](ListRow part, int resource) {
        const List<GatheringGoal> goals(part, "huodong_yewaicaiji_3_xiala", {.gap = 0});
        goals.leadsBy("btnGetReward");
        goals.setScrollEnabled(false);  // the part itself scrolls
        showGoals(goals, resource);
        // Must follow showGoals(), since the height needed depends on the rows filled in.
        part.root().setSize({part.root().size().width, goals.panel()->needs()});
        // Fills in the goals again without building the part anew.
        return [goals](int resource) { showGoals(goals, resource); };
    });
    resources_.onToggle([this] { refresh(); });
    refresh();
}

void MyGoal::refresh() const {
    constexpr auto& resources = GatheringContest::resources;
    resources_.show({resources.begin(), resources.end()}, [this](ListRow row, int resource) {
        // Null while no row is open, hence the check before it is read.
        const int* open = resources_.opened();
        showResource(row, resource, open && *open == resource);
    });
}

}  // namespace korvalt
