/*
 * Measures a day's recruiting against the rows of a table. today() picks the server's entry for a
 * row; progress(), goal() and through them isFlash() build on it, so they agree on what counts.
 * take() orders a reward.
 */
#include "state/ActivityRecruitGeneralData.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/ServerTimeData.h"

namespace korvalt {

RecruitTasks::RecruitTasks() : ToldActivity("ActivityRecruitGeneralData") {
    thankFor<pb::SseActivityRecruitTake>();
}

bool RecruitTasks::isFlash() const {
    for (const Row task : DBCManager->getAll("GeneralRecuitReward"))
        if (goal(task) == Goal::Ready) return true;
    return false;
}

// What the server has told holds for one day.
const pb::SseActivityRecruit::Task* RecruitTasks::today(const Row& task) const {
    // Once the date changes, the old entries count for nothing, even before the server sends new
    // ones: progress falls to 0 and no task is Taken.
    if (state().date() != ServerTimeData->intDate()) return nullptr;
    const auto told = std::ranges::find(state().task(), task.integer("Id"),
                                        [](const pb::SseActivityRecruit::Task& told) { return told.id(); });
    return told == state().task().end() ? nullptr : &*told;
}

int RecruitTasks::progress(const Row& task) const {
    const auto* told = today(task);
    // Capped at the goal: 7 recruited of 5 give 5, which goal() still finds Ready.
    return told ? std::min(told->progress(), task.integer("RecuitTime")) : 0;
}

Goal RecruitTasks::goal(const Row& task) const {
    const auto* told = today(task);
    if (told && told->take()) return Goal::Taken;
    return progress(task) >= task.integer("RecuitTime") ? Goal::Ready : Goal::Ahead;
}

bool RecruitTasks::take(int task) {
    pb::SceActivityRecruitTake request;
    request.set_id(task);
    return orders.send(request, task);
}

}  // namespace korvalt
