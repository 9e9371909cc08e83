/*
 * Keeps the player's run in the tower with its records and the ranking, and works out floors,
 * prizes and prices from them. Messages come in through the handlers of the constructor; take()
 * compares each run with the one before, then emits `changed` and, if a step was made, `won` or
 * `finished`. Buying, leaving and watching are orders with a key each, and the callbacks of the
 * first two change run_ without waiting for a new run.
 */
#include "state/bloodWarData.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/Language.h"
#include "base/ServerTimeData.h"
#include "net/Transport.h"
#include "state/Midnight.h"
#include "state/VipData.h"

namespace korvalt {
namespace {

enum Order { Buy, Leave, Watch };

}  // namespace

BloodWarModel::BloodWarModel() {
    hold(Transport->on<pb::SseTower>([this](const Run& run) { take(run); }));
    hold(Transport->on([this](const pb::SseTowerRank& answer) {
        ranking_.clear();
        for (const auto& item : answer.rankitem())
            ranking_.push_back({item.rank() + 1, item.name(), item.level()});
        // Stored as it comes, unlike the ranks above, which count from 0 and are raised by one.
        // Here 0 means that he has no place.
        ownPlace_ = answer.selfrank();
        ranked.emit();
    }));
    hold(Transport->on([this](const pb::SseTowerHistory& answer) {
        records_.assign(answer.history().begin(), answer.history().end());
        recorded.emit();
    }));
    hold(Transport->on([this](const pb::SseTowerBattle& answer) {
        if (answer.level() != 0) battleCame.emit(answer.battle(), answer.level());
    }));
    watch(newDay, [this] { changed.emit(); });  // a run is free again
}

void BloodWarModel::take(const Run& run) {
    const bool isNew = run.status() != run_.status() || run.currentlevel() != run_.currentlevel();
    // Must be worked out before run_ is replaced. The first run after the login finds no status
    // yet, so it is stored without telling of a win or an end.
    const bool moved = isKnown() && isNew;
    run_ = run;
    // The same step sent again doesn't restart its time.
    if (isNew) stepBegan_ = ServerTimeData->exactNow();
    if (isNew && run_.status() == Run::Finish && run_.currentlevel() == tiers()) {
        // A won top floor in the records of an earlier run would make endTier() count this one as
        // won until the new records come.
        records_.clear();
        askForRecords();
    }
    changed.emit();
    const bool hasFought = run_.currentlevel() > 1;  // the way to the first floor comes before any fight
    if (moved && run_.status() == Run::Climb && hasFought) won.emit();
    if (moved && run_.status() == Run::Finish) finished.emit();
}

int BloodWarModel::tiers() { return static_cast<int>(DBCManager->getAll("EndlessTower").size()); }

bool BloodWarModel::isOver() const { return run_.status() == Run::Finish && orders.free(Leave); }

int BloodWarModel::endTier() const {
    const int tier = run_.currentlevel();
    // The run stands at the floor where it ended, so the last one won is normally one below: 37
    // gives 36. At the top, 100 gives 100 with a won record and 99 without.
    const bool isWon = tier == tiers() && std::ranges::any_of(records_, [tier](const Record& floor) {
                           return floor.level() == tier && floor.win();
                       });
    return isWon ? tier : std::max(0, tier - 1);
}

// Stays at 0 if the clock falls behind the moment at which the step began.
double BloodWarModel::secondsOfStep() const { return std::max(0., ServerTimeData->exactNow() - stepBegan_); }

int BloodWarModel::buff(int tier) const {
    int found = 0;
    // Goes through to the end, so the last buff told for a floor counts.
    for (const auto& buff : run_.buff())
        if (buff.level() == tier) found = buff.buffid();
    return found;
}

General BloodWarModel::general() const {
    const auto& told = run_.general();
    return {.typeId = told.generaltypeid(),
            .nameId = told.generalnameid(),
            .level = told.generallevel(),
            .stars = told.generalslevel()};
}

std::vector<pb::PB_Item> BloodWarModel::rewards() const {
    std::vector<pb::PB_Item> rewards(run_.reward().begin(), run_.reward().end());
    // Prizes with the same index keep the order in which the server sent them.
    std::ranges::stable_sort(rewards, std::ranges::greater(), [](const auto& item) { return item.index(); });
    return rewards;
}

// The count belongs to the date sent with it. After midnight it reads as 0 without any message,
// which is why the new day emits `changed`.
int BloodWarModel::runsToday() const { return ServerTimeData->isToday(run_.date()) ? run_.attacknum() : 0; }

int BloodWarModel::mostRuns() { return static_cast<int>(DBCManager->getAll("TowerReset").size()); }

// The row is the number of runs already begun: after one run, row 1 prices the second.
int BloodWarModel::price() const { return DBCManager->get("TowerReset", runsToday()).integer("ResetPrice"); }

int BloodWarModel::neededVip() const { return VipData->levelWith("ResetTower", runsToday()); }

bool BloodWarModel::buyRun() {
    return orders.send(pb::SceTowerReset(), Buy, [this] {
        // This alone makes isFree() true, so it is set before anybody is told.
        run_.set_reset(true);
        changed.emit();
        bought.emit();
    });
}

bool BloodWarModel::leave() {
    return orders.send(pb::SceTowerClean(), Leave, [this] {
        // Another run may have arrived since the order was sent, and must not be set back.
        if (run_.status() != Run::Finish) return;
        run_.set_status(Run::Init);
        changed.emit();
    });
}

void BloodWarModel::askForRanking() { rankingAsked.ask(pb::SceTowerRankLoad()); }

void BloodWarModel::askForRecords() { recordsAsked.ask(pb::SceTowerHistoryLoad()); }

bool BloodWarModel::canWatch() const { return orders.free(Watch); }

bool BloodWarModel::watchFight(int tier) {
    pb::SceTowerBattleLoad request;
    request.set_level(tier);
    // Nothing to do here: the battle comes as a message of its own, which the constructor passes
    // on as `battleCame`.
    return orders.send(request, Watch, [] {});
}

void BloodWarModel::restoreOriginal() {
    // Without a status isKnown() is false, so the next run is again taken in silently.
    run_.Clear();
    ranking_.clear();
    ownPlace_ = 0;
    records_.clear();
}

int sureQuality(const Row& floor) {
    constexpr const char* weights[] = {"GreenWeight", "BlueWeight", "PuepleWeight", "OrangeWeight"};
    constexpr int sure = 1000;
    // The order of the weights is the result: the last one, at index 3, gives 4.
    const auto found =
        std::ranges::find_if(weights, [&](const char* weight) { return floor.integer(weight) == sure; });
    return found == std::end(weights) ? 0 : static_cast<int>(found - weights) + 1;
}

std::string nameOfBuff(int buff) {
    const Row row = DBCManager->get("TowerBuff", buff);
    if (!row) return {};
    // The effect is in tenths of a percent: 100 is shown as +10%.
    return phrase("KV_bloodWar_buff" + std::to_string(buff)) + " +" +
           std::string(TextArgument(row.number("BuffEffect") / 10)) + "%";
}

}  // namespace korvalt
