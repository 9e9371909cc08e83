/*
 * Shows the gems for first deeds: totals at the top, the time left, and a row for each deed with
 * its reward button. The constructor sets up the list, refresh() fills totals and rows from the
 * model, and postInit() scrolls once to a reward that can be taken.
 */
#include "game/activity/ActivityLimitWarWindow.h"

#include <string>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityLimitWarData.h"
#include "ui/Windows.h"

namespace korvalt {

ActivityLimitWarWindow::ActivityLimitWarWindow()
    : ActivityWindow(*ActivityLimitWarData, text("KV_Activity_LimitWar_Title"), "huodong_xianshizz"),
      deeds_(view("ScrollView"), "d_xianshi_zz") {
    deeds_.leadsBy("btnGetReward");
    showTimeLeft(view("Panel_time"), "Label_Clone", ActivityData->endOf(ActivityId::FirstDeeds));
}

void ActivityLimitWarWindow::postInit() {
    ActivityWindow::postInit();
    // Follows the base's postInit(), which can already fill the list. It happens only on opening,
    // so later news don't move the list under the player's hand. The rows must come in the same
    // order as in refresh(), because the item is found by its position.
    revealFirst(deeds_, DBCManager->getAll("LimitFight").rows(),
                [](const Row& deed) { return ActivityLimitWarData->goal(deed) == Goal::Ready; });
}

void ActivityLimitWarWindow::refresh() {
    const int taken = ActivityLimitWarData->getAlreadyGetGemNum(),
              all = ActivityLimitWarData->getActivityAllGemNum();
    text("Panel_jinri/Label_Clone", whole(taken));
    // With 30 of 100 gems taken, the labels show 30, 70 and "30 / 100", and the bar gets 0.3.
    text("Panel_leiji/Label_Clone", whole(all - taken));
    text("jiindu_baoshi/Label", whole(taken) + " / " + whole(all));
    // Without the cast, whole numbers would be divided, and the bar would stay at 0 until
    // everything is taken.
    progress("jiindu_baoshi/LoadingBar", static_cast<double>(taken) / all);
    deeds_.show(DBCManager->getAll("LimitFight").rows(), [](ListRow row, const Row& deed) {
        const int id = deed.integer("Id");
        row.icon("icon", IconsConfig::portrait(deed.text("Image")));
        row.text("nameText", text(deed.text("FightPointName")));
        row.text("textField_Clone", deed.text("GemNum"));
        // A ready reward can't be taken again while an order for the same id is under way.
        showGoal(row, ActivityLimitWarData->goal(deed), ActivityLimitWarData->orders.free(id),
                 [id] { ActivityLimitWarData->take(id); });
    });
}

const NamedWindow named("ActivityLimitWarWindow", opens<ActivityLimitWarWindow>);

}  // namespace korvalt
