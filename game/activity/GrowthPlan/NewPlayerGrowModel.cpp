/*
 * Tells for the two ladders of the growth plan which step is next, which are reached and which are
 * taken. The server's state holds the id of the next step per ladder; goal() and waiting() derive
 * the rest from it and from the lord's level and power in UserData. take() sends an order and
 * moves that id on in its callback.
 */
#include "game/activity/GrowthPlan/NewPlayerGrowModel.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "game/activity/ActivityData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

// The id of the next step. Behind the last one of a ladder, no step of it has this id.
int after(int step) { return step + 1; }

}  // namespace

GrowthPlan::GrowthPlan() : ToldActivity("NewPlayerGrowModel") {
    // The lord's level and power may change without a message about the plan.
    watch(UserData->changed, [this] {
        // Emits only when the flash flips, as when a lord reaches the level that the open step
        // needs. The watcher below then stores the new value for the next comparison.
        if (isFlash() != flashed_) changed.emit();
    });
    watch(changed, [this] { flashed_ = isFlash(); });
}

void GrowthPlan::told() { ActivityData->open(ActivityId::GrowthPlan, state().expire()); }

bool GrowthPlan::isReady(Ladder ladder) const {
    const Row step = openStep(ladder);
    return step && goal(step) == Goal::Ready;
}

int GrowthPlan::waiting(Ladder ladder) const {
    if (!isReady(ladder)) return 0;
    // With step 1 open and steps for levels 5, 8 and 10, a lord of level 10 has 3 waiting.
    return static_cast<int>(std::ranges::count_if(
        steps(ladder), [this](const Row& step) { return isReached(step) && goal(step) != Goal::Taken; }));
}

std::vector<Row> GrowthPlan::steps(Ladder ladder) const {
    std::vector<Row> steps = DBCManager->getAll("NewPlayerGrow");
    std::erase_if(steps, [=](const Row& step) { return step.integer("NewerType") != ladder; });
    std::ranges::sort(steps, {}, [](const Row& step) { return step.integer("Id"); });
    return steps;
}

Row GrowthPlan::openStep(Ladder ladder) const {
    const Row step =
        DBCManager->get("NewPlayerGrow", ladder == Level ? state().levelid() : state().powerid());
    // An id behind the last step finds no row of this ladder, hence the empty Row.
    return step.integer("NewerType") == ladder ? step : Row();
}

Goal GrowthPlan::goal(const Row& step) const {
    const auto ladder = static_cast<Ladder>(step.integer("NewerType"));
    const Row open = openStep(ladder);
    // Without isTold(), an empty open step would make the whole ladder look taken before the
    // server has told the plan.
    if (isTold() && (!open || step.integer("Id") < open.integer("Id"))) return Goal::Taken;
    const bool isNext = step.integer("Id") == open.integer("Id");
    return isNext && isReached(step) ? Goal::Ready : Goal::Ahead;
}

bool GrowthPlan::isReached(const Row& step) const {
    return reached(static_cast<Ladder>(step.integer("NewerType"))) >= step.integer("NewerTerm");
}

int GrowthPlan::reached(Ladder ladder) const {
    return ladder == Level ? UserData->level() : UserData->power();
}

bool GrowthPlan::take(Ladder ladder) {
    pb::SceNewUserGrowTake request;
    request.set_type(ladder);
    return orders.send(request, ladder, [this, ladder, taken = openStep(ladder).integer("Id")] {
        change([&](State& plan) {
            // A new plan may arrive while the order is out. The id moves on only if it is still
            // the one the order was for, so no step is skipped.
            if (ladder == Level && plan.levelid() == taken) plan.set_levelid(after(taken));
            if (ladder == Power && plan.powerid() == taken) plan.set_powerid(after(taken));
        });
        thank();
    });
}

}  // namespace korvalt
