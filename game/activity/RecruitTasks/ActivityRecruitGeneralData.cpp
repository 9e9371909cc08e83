/*
 * Answers from the server's last told state what the player has recruited and taken today. Both
 * answers go through today(), so a state dated another day counts as no progress and nothing
 * taken.
 */
#include "game/activity/RecruitTasks/ActivityRecruitGeneralData.h"

#include "base/ServerTimeData.h"

namespace korvalt {

// What the server has told holds for one day.
const pb::SseActivityRecruit::Task* RecruitTasks::today(int task) const {
    if (!ServerTimeData->isToday(state().date())) return nullptr;
    const auto told = std::ranges::find(state().task(), task, &State::Task::id);
    return told == state().task().end() ? nullptr : &*told;
}

int RecruitTasks::progress(const Row& task) const {
    const auto* told = today(task.integer("Id"));
    // Capped at the goal: 7 recruits for a goal of 5 give 5, which still counts as reached.
    return told ? std::min(told->progress(), task.integer("RecuitTime")) : 0;
}

bool RecruitTasks::isTaken(int task) const {
    const auto* told = today(task);
    return told && told->take();
}

void RecruitTasks::markTaken(State& state, int task) const {
    for (auto& told : *state.mutable_task())
        if (told.id() == task) told.set_take(true);
}

}  // namespace korvalt
