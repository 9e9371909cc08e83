/*
 * Shows the rows of RecruitTasks as a list, with the progress and the rewards of each, and a
 * button that opens the tavern. The base window is given the model and the two layouts, and fill()
 * writes what is particular to a row.
 */
#include "game/activity/ActivityData.h"
#include "game/activity/GoalsWindow.h"
#include "game/activity/RecruitTasks/ActivityRecruitGeneralData.h"
#include "game/general/AlehouseWindow.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

// Gifts for recruiting generals today, and the way to the tavern.
class ActivityRecruitGeneralWindow : public GoalsWindow<RecruitTasks> {
public:
    ActivityRecruitGeneralWindow()
        : GoalsWindow(*ActivityRecruitGeneralData, phrase("KV_Activity_RecruitGeneral_Title"),
                      "huodong_jiangzhaomu", "huodong_jiangzhaomu_0") {
        showTimeLeft(view("topPanel"), "Label_Clone", ActivityData->endOf(ActivityId::RecruitTasks));
        onSafeClick("TextButton_qianwang", [] { open<AlehouseWindow>({}); });
    }

private:
    void fill(const View& row, const Row& task) override {
        const int needed = task.integer("RecuitTime");
        row.text("Label", phrase("KV_Activity_RecruitGeneral_ProceedNum", needed));
        // The model has capped the progress at the same number, so a goal of 5 shows 5 of 5 even
        // after 7 recruits.
        row.text("progress", phrase("KV_Activity_RecruitGeneral_progressPrompt",
                                    outOf(ActivityRecruitGeneralData->progress(task), needed)));
        showRewards(row, rewardsOf(task));
    }
};

const NamedWindow named("ActivityRecruitGeneralWindow", opens<ActivityRecruitGeneralWindow>);

}  // namespace korvalt
