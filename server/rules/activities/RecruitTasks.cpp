#include "server/rules/activities/RecruitTasks.h"

#include "base/Dates.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Items.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

constexpr int activity = 6;

void begin(Player&, pb::SseActivityRecruit& tasks) {
    for (const Row row : tables().getAll("GeneralRecuitReward")) tasks.add_task()->set_id(row.integer("Id"));
}

// Each day begins anew.
pb::SseActivityRecruit& today(Player& player) {
    auto& tasks = *player.mutable_recruit_tasks();
    if (const int today = dateNumber(player.now()); tasks.date() != today) {
        tasks.Clear();
        begin(player, tasks);
        tasks.set_date(today);
    }
    return tasks;
}

void take(Player& player, const pb::SceActivityRecruitTake& request) {
    requireRunning(player, activity);
    auto* task = find(today(player).mutable_task(), request.id());
    const Row row = tables().get("GeneralRecuitReward", request.id());
    require(task && !task->take() && task->progress() >= row.integer("RecuitTime"), Refusal::Impossible);
    task->set_take(true);
    giveRewards(player, row);
}

}  // namespace

void addRecruitTaskRules(Rules& rules) {
    rules.begin(begin);
    rules.on(take);
}

void countRecruit(Player& player) {
    if (!isRunning(player, activity)) return;
    for (auto& task : *today(player).mutable_task()) task.set_progress(task.progress() + 1);
}

}  // namespace korvalt::server
