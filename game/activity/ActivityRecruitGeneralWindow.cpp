/*
 * Lists the rewards for recruiting generals, with the progress of each task, the time left and a
 * button that leads to the tavern. The rows come from the table, while progress, state and the
 * order to take a reward come from the model, whose news bring about refresh().
 */
#include "game/activity/ActivityRecruitGeneralWindow.h"

#include <string>

#include "base/DBCManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityRecruitGeneralData.h"
#include "game/general/AlehouseWindow.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {

ActivityRecruitGeneralWindow::ActivityRecruitGeneralWindow()
    : ActivityWindow(*ActivityRecruitGeneralData, text("KV_Activity_RecruitGeneral_Title"),
                     "huodong_jiangzhaomu"),
      tasks_(view("ScrollView"), "huodong_jiangzhaomu_0") {
    tasks_.leadsBy("btnGetReward");
    showTimeLeft(view("topPanel"), "Label_Clone", ActivityData->endOf(ActivityId::RecruitTasks));
    onSafeClick("TextButton_qianwang", [] { open<AlehouseWindow>({}); });
}

void ActivityRecruitGeneralWindow::refresh() {
    tasks_.show(DBCManager->getAll("GeneralRecuitReward").rows(), [](ListRow row, const Row& task) {
        const int id = task.integer("Id"), needed = task.integer("RecuitTime");
        // The full name reaches the free function; inside the window the plain name would find its
        // member text().
        row.text("Label", korvalt::text("KV_Activity_RecruitGeneral_ProceedNum", needed));
        // Four recruits of six needed become "4/6", which is then set into the translated phrase.
        const std::string progress = std::to_string(ActivityRecruitGeneralData->progress(task));
        row.text("progress", korvalt::text("KV_Activity_RecruitGeneral_progressPrompt",
                                           progress + "/" + std::to_string(needed)));
        showRewards(row, rewardsOf(task));
        // The button works only while the goal is ready and no order for this id is under way. The
        // id is copied into the handler, which outlives this call.
        showGoal(row, ActivityRecruitGeneralData->goal(task), ActivityRecruitGeneralData->orders.free(id),
                 [id] { ActivityRecruitGeneralData->take(id); });
    });
}

// Ties the name to the window, so that openWindow() can open it by text alone.
const NamedWindow named("ActivityRecruitGeneralWindow", opens<ActivityRecruitGeneralWindow>);

}  // namespace korvalt
