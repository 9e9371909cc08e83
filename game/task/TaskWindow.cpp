/*
 * Holds the pages of growth missions and daily affairs and redraws them when the tasks or their
 * count change. When a reward comes, it holds the pages back until the reward window has called
 * back, then refreshes them.
 */
#include "game/task/TaskWindow.h"

#include <utility>

#include "game/reward/TaskCompleteWindow.h"
#include "game/task/TaskData.h"
#include "ui/Windows.h"

namespace korvalt {

TaskWindow::TaskWindow(int mission)
    : BaseWindow({{phrase("KV_GrowthTask"), phrase("KV_DailyTask")}}, phrase("KV_Task")), mission_(mission) {
    watch(*TaskData, [this] { refresh(); });
    watch(TaskData->rewarded, [this](const Row& task) { celebrate(task); });
    // Progress in the city or with soldiers doesn't emit TaskData's `changed`; it is noticed
    // through this event.
    watch(uiTaskShowNum, [this] { refresh(); });
}

void TaskWindow::initPage(View page, int tab) {
    if (tab == Growth) growth_.emplace(page, *this, mission_);
    if (tab == Daily) daily_.emplace(page);
    refresh();
}

void TaskWindow::openedCallback() { Config->dispather.send(taskWinOpened); }

void TaskWindow::refresh() {
    if (!TaskData->isTold()) return loading.show();
    loading.hide();
    // The guide shows the player which task comes next. Numbers on the tabs would only distract him.
    const auto done = Config->guideStep ? TaskModel::Completed() : TaskData->doneTasks();
    setTabTip(Growth, done.growth);
    setTabTip(Daily, done.daily);
    // The numbers on the tabs go on changing, but the pages wait.
    if (celebrates_) return;
    if (growth_) growth_->refresh();
    if (daily_) daily_->refresh();
}

void TaskWindow::celebrate(const Row& task) {
    // Must be set at once: `rewarded` comes before `changed`, whose refresh would otherwise
    // already remove the collected row.
    celebrates_ = true;
    TaskCompleteWindow::tellRewards(rewardsOf(task), whileOpen([this] {
                                        celebrates_ = false;
                                        // Before refresh(), which uses up this wish.
                                        if (growth_) growth_->seekDone();
                                        refresh();
                                    }));
}

const NamedWindow named("TaskWindow", opens<TaskWindow>);

}  // namespace korvalt
