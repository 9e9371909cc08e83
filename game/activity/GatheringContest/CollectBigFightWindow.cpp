/*
 * Puts the gathering contest into a window with two tabs, the leaders and the player's goals.
 * initPage() builds the page of a tab and keeps it in a member. refresh() passes changes on to the
 * goals only, since the page of leaders watches the model itself.
 */
#include <memory>

#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/GatheringContest/CollectBigFight.h"
#include "game/activity/GatheringContest/CollectBigFightModel.h"
#include "game/activity/GatheringContest/MyGoal.h"
#include "ui/Windows.h"

namespace korvalt {

// The gathering contest: who leads, and the player's own goals.
class CollectBigFightWindow : public ActivityWindow {
public:
    CollectBigFightWindow();

private:
    // Tabs count from 1, in the order of the titles given to the constructor.
    enum Tab { Leaders = 1, Goals };

    void initPage(View page, int tab) override;
    void refresh() override;

    std::unique_ptr<CollectBigFight> leaders_;
    std::unique_ptr<MyGoal> goals_;
};

CollectBigFightWindow::CollectBigFightWindow()
    : ActivityWindow(*CollectBigFightModel, phrase("KV_CBF_TITLE"),
                     WindowTabs{{phrase("KV_CBF_TAB1"), phrase("KV_CBF_TAB2")}}) {
    CollectBigFightModel->markSeen();
}

void CollectBigFightWindow::initPage(View page, int tab) {
    if (tab == Leaders)
        leaders_ = std::make_unique<CollectBigFight>(page);
    else
        goals_ = std::make_unique<MyGoal>(page);
    showTimeLeft(page.view("topPanel"), "Label_Clone", ActivityData->endOf(ActivityId::GatheringContest));
}

void CollectBigFightWindow::refresh() {
    setTabTip(Goals, CollectBigFightModel->ready());
    // goals_ is null until initPage() has built its page, but the number on the tab is set
    // regardless.
    if (goals_) goals_->refresh();
}

const NamedWindow named("CollectBigFightWindow", opens<CollectBigFightWindow>);

}  // namespace korvalt
