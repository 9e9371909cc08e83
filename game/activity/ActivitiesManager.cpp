#include "game/activity/ActivitiesManager.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "state/ActivityData.h"
#include "state/TimedActivity.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

std::string keyOfDay(const Row& row) { return "activity" + row.text("Id"); }

}  // namespace

ActivityManager::ActivityManager() {
    watch(entryGameOk, [this] { enter(); });
    watch(activityFlash, [this] { check(); });
    // Some open or end while the player is here.
    hold(Transport->on<pb::SseHeartBeat>([this] {
        check();
        checkHours();
    }));
}

void ActivityManager::enter() {
    for (const Row& row : ActivityData->getUnOverDates())
        if (TimedActivity* model = ActivityData->getModel(row)) model->priorInit();
    check();
}

void ActivityManager::check() {
    flashes_ = std::ranges::any_of(ActivityData->getUnOverDates(), getItemFlash);
    changed.emit();
}

bool ActivityManager::getItemFlash(const Row& row) {
    const TimedActivity* model = ActivityData->getModel(row);
    return model && model->isFlash();
}

void ActivityManager::checkHours() {
    const int time = timeOfDay(ServerTimeData->serverNowTimeS());
    std::vector<Row> open;
    for (const Row& row : ActivityData->getUnOverDates())
        if (const auto hours = activityHours(row); hours && hours->has(time)) open.push_back(row);

    const auto isQuick = [this](const Row& row) { return row.integer("Id") == quick_.integer("Id"); };
    const auto isNew = [](const Row& row) { return !checkDateIsToday(keyOfDay(row)); };
    if (quick_ && std::ranges::none_of(open, isQuick)) {
        quick_ = {};
        isQuickNew_ = false;
    }
    if (const auto row = std::ranges::find_if(open, isNew); row != open.end()) {
        quick_ = *row;
        isQuickNew_ = true;
        putDateTimeAndNotifyActivity(keyOfDay(quick_));
    } else if (!quick_ && !open.empty()) {
        quick_ = open.front();
    }
    changed.emit();
}

void ActivityManager::openQuick() {
    isQuickNew_ = false;
    changed.emit();
    if (quick_) openActivity(quick_);
}

void ActivityManager::openActivity(const Row& row) {
    const auto open = [window = row.text("Class")] { openWindow(window); };
    TimedActivity* model = ActivityData->getModel(row);
    if (!model || !model->delayOpenCallback(open)) open();
}

void ActivityManager::restoreOriginal() {
    flashes_ = isQuickNew_ = false;
    quick_ = {};
}

}  // namespace korvalt
