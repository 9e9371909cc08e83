/*
 * Lists the first deeds with their gems, and above them how many gems are collected, how many are
 * left and a bar for the share. refresh() takes the sums from ActivityLimitWarData, and fill()
 * writes what is special to a deed into its row.
 */
#include "base/IconsConfig.h"
#include "game/activity/ActivityData.h"
#include "game/activity/FirstDeeds/ActivityLimitWarData.h"
#include "game/activity/GoalsWindow.h"
#include "ui/Windows.h"

namespace korvalt {

// Gems for the first deeds of a new lord, and how many of them he has.
class ActivityLimitWarWindow : public GoalsWindow<FirstDeeds> {
public:
    ActivityLimitWarWindow()
        : GoalsWindow(*ActivityLimitWarData, phrase("KV_Activity_LimitWar_Title"), "huodong_xianshizz",
                      "d_xianshi_zz") {
        showTimeLeft(view("Panel_time"), "Label_Clone", ActivityData->endOf(ActivityId::FirstDeeds));
    }

private:
    void refresh() override {
        const int taken = ActivityLimitWarData->collectedGems(), all = ActivityLimitWarData->allGems();
        text("Panel_jinri/Label_Clone", whole(taken));
        text("Panel_leiji/Label_Clone", whole(all - taken));
        text("jiindu_baoshi/Label", outOf(taken, all));
        // The cast keeps the fraction: 50 of 200 gems give 0.25, where whole numbers would give 0.
        progress("jiindu_baoshi/LoadingBar", static_cast<double>(taken) / all);
        // This override replaces the base version, so without the call the goals themselves
        // wouldn't be redrawn.
        GoalsWindow::refresh();
    }
    void fill(const View& row, const Row& deed) override {
        row.icon("icon", IconsConfig::portrait(deed.text("Image")));
        row.text("nameText", phrase(deed.text("FightPointName")));
        row.text("textField_Clone", deed.text("GemNum"));
    }
};

const NamedWindow named("ActivityLimitWarWindow", opens<ActivityLimitWarWindow>);

}  // namespace korvalt
