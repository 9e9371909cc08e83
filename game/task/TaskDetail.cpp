/*
 * Fills the dialog once from the given About, which is a copy of the task's state, so later
 * progress doesn't show until viewDetail() opens it anew.
 */
#include "game/task/TaskDetail.h"

#include "ui/Rewards.h"

namespace korvalt {

TaskDetail::TaskDetail(const About& about) : Dialog("sec_renwu_xiangqing", {.tapCloses = true}) {
    closeWith("closeBtn");
    text("descText", about.name);
    // Some missions have no text for their progress; they get the general one.
    text("Label_jindu_weiwancheng", about.progress.empty() ? phrase("KV_UN_COMPLETED") : about.progress);
    show("txtJindu", about.done);
    show("Label_jindu_weiwancheng", !about.done);
    // The caption follows whichever of the two labels is visible.
    placeBehind("lblJindu", about.done ? "txtJindu" : "Label_jindu_weiwancheng");
    const auto rewards = rewardsOf(about.task);
    showRewardsByName(view("itemsContainer"), rewards, "numText");
    if (rewards.size() <= 2) get("others").remove();  // a hidden row would still take up room
    fitHeight("fuban_di", "itemsContainer");
}

void TaskDetail::viewDetail(const About& about) {
    DialogManager->close<TaskDetail>();
    open<TaskDetail>(about);
}

}  // namespace korvalt
