/*
 * Keeps two hints for the main screen: whether a running activity flashes, and which one is within
 * its hours. Entering the game and each new day load the models, and every heartbeat works out
 * both hints again. The windows that open by themselves pass through openDaily(), which needs an
 * entry into the game before it and puts the news off while the guide leads.
 */
#include "game/activity/ActivitiesManager.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "base/Timers.h"
#include "game/activity/ActivityData.h"
#include "game/activity/GenerousWeek/ActivityChargeData.h"
#include "game/activity/GenerousWeek/ChargeActivityWindow.h"
#include "game/activity/NoticeWindow.h"
#include "game/activity/TimedActivity.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "state/Midnight.h"
#include "ui/Guide.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// The row with Id 7 is remembered as "activity7".
std::string keyOfDay(const Row& row) { return "activity" + row.text("Id"); }

}  // namespace

ActivityManager::ActivityManager() {
    watch(entryGameOk, [this] {
        hasEntered_ = true;
        load();
    });
    watch(newDay, [this] { load(); });
    watch(activityFlash, [this] { check(); });
    watch(newplayerInit, [this] { openDaily(); });
    watch(finishNewplayer, [this] {
        constexpr int milliseconds = 200;
        // Clearing the flag lets the news open only once. The timer is kept in opening_, so that
        // restoreOriginal() can drop it.
        if (std::exchange(newsWait_, false)) opening_ = setTimeout(openNews, milliseconds);
    });
    // Some activities begin or end while the player is here.
    hold(Transport->on<pb::SseHeartBeat>([this] {
        check();
        checkHours();
    }));
}

void ActivityManager::load() {
    // Rows without a model have nothing to load.
    for (const Row& row : ActivityData->running())
        if (TimedActivity* model = ActivityData->getModel(row)) model->load();
    check();
}

// Emits even if the hint is the same as before, so listeners must bear repeated calls.
void ActivityManager::check() {
    flashes_ = std::ranges::any_of(ActivityData->running(), flashesFor);
    changed.emit();
}

bool ActivityManager::flashesFor(const Row& row) {
    const TimedActivity* model = ActivityData->getModel(row);
    return model && model->isFlash();
}

// An activity not yet seen today takes the place of the present one. If A is shown when B's hours
// begin, B comes up as new; the next heartbeat finds B seen and keeps it. When B's hours end and A
// is still open, A returns, no longer as new.
void ActivityManager::checkHours() {
    const int minute = minuteOfDay(ServerTimeData->serverNowTimeS());
    std::vector<Row> open;
    for (const Row& row : ActivityData->running())
        if (const auto hours = activityHours(row); hours && hours->has(minute)) open.push_back(row);

    const auto isQuick = [this](const Row& row) { return row.integer("Id") == quick_.integer("Id"); };
    const auto isNew = [](const Row& row) { return !wasSeenToday(keyOfDay(row)); };
    // One whose hours are over must go before the choice below, or it would block the return of
    // another.
    if (quick_ && std::ranges::none_of(open, isQuick)) {
        quick_ = {};
        isQuickNew_ = false;
    }
    // running() gives the highest id first, so that one wins among several unseen; the others
    // follow on later heartbeats.
    if (const auto row = std::ranges::find_if(open, isNew); row != open.end()) {
        quick_ = *row;
        isQuickNew_ = true;
        // Marked when chosen, not when opened, or each heartbeat would choose it again.
        // isQuickNew_ stays set until the player opens it or its hours end.
        markSeenToday(keyOfDay(quick_));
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
    // Takes a copy of the window's name, because the model may call this later, when the row is
    // gone.
    const auto open = [window = row.text("Class")] { openWindow(window); };
    TimedActivity* model = ActivityData->getModel(row);
    // A model that returns true opens the window itself when it is ready; otherwise it opens at
    // once.
    if (!model || !model->delayOpenCallback(open)) open();
}

// The rewards for buying gems come first; the news wait until they are closed.
void ActivityManager::openDaily() {
    // Taking the flag back makes further signals do nothing until the game is entered again.
    if (!std::exchange(hasEntered_, false)) return;
    const bool isLed = Config->guideStep.has_value();
    if (!isLed && ActivityChargeData->isDue()) open<ChargeActivityWindow>();
    if (wasSeenToday(dailyNews)) return;
    markSeenToday(dailyNews);
    // While the guide leads, the news already count as seen today, and this flag makes them open
    // when it has finished.
    newsWait_ = isLed;
    if (!isLed) openNews();
}

void ActivityManager::openNews() {
    DialogStyle waits = BaseWindow::slides;
    waits.stacked = false;
    open<NoticeWindow>(waits);
}

void ActivityManager::restoreOriginal() {
    opening_.reset();
    flashes_ = isQuickNew_ = newsWait_ = false;
    quick_ = {};
}

}  // namespace korvalt
