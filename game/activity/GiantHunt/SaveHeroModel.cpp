/*
 * Holds what the server tells of the giant: the ranking, the player's own place and points, and
 * the giant he asked about last. A good answer of either kind stores the own rank and score before
 * changed is emitted. delayOpenCallback() keeps the opening of the window until a ranking arrives,
 * and load() keeps the tile until meet() needs it.
 */
#include "game/activity/GiantHunt/SaveHeroModel.h"

#include <utility>

#include "base/ActivityDates.h"
#include "base/DBCManager.h"
#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "base/Timers.h"
#include "net/Transport.h"

namespace korvalt {

GiantHunt::GiantHunt() : TimedActivity("SaveHeroModel") {
    hold(Transport->on([this](const pb::SseWorldBossRankList& answer) { rank(answer); }));
    hold(Transport->on([this](const pb::SseWorldBossLoad& answer) { meet(answer); }));
}

bool GiantHunt::isActivity() {
    const auto hours = activityHours(DBCManager->get("Activity", ActivityId::GiantHunt));
    return hours && hours->has(minuteOfDay(ServerTimeData->serverNowTimeS()));
}

bool GiantHunt::delayOpenCallback(const std::function<void()>& open) {
    constexpr double hourglass = 5000;  // milliseconds; the player waits no longer than it runs
    // A second call replaces the waiting callback, so two taps open one window.
    opening_ = open;
    patience_ = setTimeout([this] { opening_ = nullptr; }, hourglass);
    pb::SceWorldBossRankLoad request;
    request.set_type(pb::SceWorldBossRankLoad::SAVE);
    Transport->Send(request);
    return true;
}

// The last entry is the player's own.
void GiantHunt::rank(const pb::SseWorldBossRankList& answer) {
    best_.clear();
    if (answer.result() == 0 && !answer.ranklist().empty()) {
        best_.assign(answer.ranklist().begin(), answer.ranklist().end());
        // The own entry is read before it is dropped: of three entries, two stay in best_.
        rank_ = best_.back().rank();
        score_ = best_.back().score();
        best_.pop_back();
    }
    changed.emit();
    // A refusal keeps opening_, so a good answer within the time limit can still open the window.
    if (answer.result() != 0) return;
    // Emptied before the call, so that a later ranking only refreshes.
    if (const auto open = std::exchange(opening_, nullptr)) open();
}

void GiantHunt::load(Tile tile) {
    asked_ = tile;
    pb::SceWorldBossLoad request;
    request.set_x(tile.x);
    request.set_y(tile.y);
    Transport->Send(request);
}

void GiantHunt::meet(const pb::SseWorldBossLoad& answer) {
    if (answer.result() != 0) return;
    // The tile is the one that load() asked about last.
    boss_ = {DBCManager->get("WorldBoss", answer.id()), answer.hp(), asked_};
    rank_ = answer.rank();
    score_ = answer.score();
    changed.emit();
    if (boss_.row) met.emit();
}

void GiantHunt::locate() { Transport->Send(pb::SceWorldBossLocate()); }

void GiantHunt::restoreOriginal() {
    best_.clear();
    rank_ = score_ = 0;
    boss_ = {};
    opening_ = nullptr;
}

}  // namespace korvalt
