#pragma once

#include <string_view>

#include "base/Table.h"
#include "game/activity/ActivityWindow.h"

namespace korvalt {

// The window of a GoalActivity. The "ScrollView" of its layout lists the goals, each with the button that
// takes its reward. Everything else in a row is shown by fill():
//     class Spending : public GoalsWindow<KingsThanks> {
//     public:
//         Spending() : GoalsWindow(*KingGiftModel, phrase("KV_Spending"), "huodong_guowang", "row_guowang")
//         {}
//     private:
//         void fill(const View& row, const Row& goal) override { showRewards(row, rewardsOf(goal)); }
//     };
template <class Model>
class GoalsWindow : public ActivityWindow {
protected:
    GoalsWindow(Model& model, std::string_view title, std::string_view layout, std::string_view rowLayout)
        : ActivityWindow(model, title, layout), model_(model), goals_(view("ScrollView"), rowLayout) {
        goals_.leadsBy("btnGetReward");
    }

    virtual void fill(const View& row, const Row& goal) = 0;

    void postInit() override {
        ActivityWindow::postInit();
        revealFirst(goals_, model_.goals(),
                    [this](const Row& goal) { return model_.goal(goal) == Goal::Ready; });
    }
    void refresh() override {
        goals_.show(model_.goals(), [this](const ListRow& row, const Row& goal) {
            fill(row, goal);
            showGoal(row, model_, goal);
        });
    }

private:
    Model& model_;
    const List<Row> goals_;
};

}  // namespace korvalt
