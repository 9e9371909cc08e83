/*
 * Counts the generals that a player recruits in a day and gives a gift for each goal reached. The
 * recruiting deed raises the tasks of the day, while isReady and markTaken serve the requests for
 * gifts. All three reach the tasks through today, so whichever comes first on a new date resets
 * them.
 */
#include "server/Lists.h"
#include "server/rules/Affairs.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/Calendar.h"
#include "server/rules/activities/Goals.h"

namespace korvalt::server {

namespace {

void begin(Player&, pb::SseActivityRecruit& tasks) {
    for (const Row row : tables().getAll("GeneralRecuitReward")) tasks.add_task()->set_id(row.integer("Id"));
}

// Each day begins anew.
pb::SseActivityRecruit& today(Player& player) {
    auto& tasks = *player.mutable_recruit_tasks();
    if (const int today = dateOf(player); tasks.date() != today) {
        // Drops the old progress and the marks of taken gifts. The tasks must then be added again,
        // or there would be none to count.
        tasks.Clear();
        begin(player, tasks);
        tasks.set_date(today);
    }
    return tasks;
}

bool isReady(Player& player, const Row& goal) {
    requireRunning(player, ActivityId::RecruitTasks);
    const auto* task = find(today(player).task(), goal.integer("Id"));
    return task && !task->take() && task->progress() >= goal.integer("RecuitTime");
}
void markTaken(Player& player, const Row& goal) {
    // Needs isReady to have found the task before, as the result of find is used at once.
    find(today(player).mutable_task(), goal.integer("Id"))->set_take(true);
}

void count(Player& player, int) {
    if (!isRunning(player, ActivityId::RecruitTasks)) return;
    // One recruit counts for each task: after three, each stands at 3.
    for (auto& task : *today(player).mutable_task()) task.set_progress(task.progress() + 1);
}

const DeedCounter counter(Deed::Recruiting, count);

}  // namespace

// Gifts for recruiting so many generals in one day.
const Feature feature([](Rules& rules) {
    rules.begin(begin);
    addGoals<pb::SceActivityRecruitTake>(rules, "GeneralRecuitReward", isReady, markTaken);
});

}  // namespace korvalt::server
