/*
 * Holds the server's last lottery message and answers from it what can still be taken or opened
 * today. Counters go with a date, and one from another day counts as unused. Orders go through
 * take(), which patches the held message once the server agrees and then emits `changed`. The
 * dates of login gifts are also noted on the device, as lottery messages arrive.
 */
#include "state/DailyData.h"

#include <algorithm>
#include <utility>

#include "base/Dates.h"
#include "base/LocalStore.h"
#include "base/ServerTimeData.h"
#include "base/Strings.h"
#include "net/Transport.h"
#include "state/Midnight.h"

namespace korvalt {
namespace {

constexpr char loginRewardDates[] = "loginRewardDates";  // the latest first: "20270102_20270101_"

}  // namespace

DailyModel::DailyModel() {
    hold(Transport->on([this](const pb::SseLottery& message) {
        lottery_ = message;
        noteLoginReward();
        changed.emit();
    }));
    watch(newDay, [this] { sync(); });
}

int DailyModel::daysInARow() const {
    constexpr int cycle = GameDataLottery::maxunbreak;
    const int days = lottery_.has_unbreaklogin() ? lottery_.unbreaklogin() : 1;
    // Maps any count to 1 up to the cycle, even 0 or less. With a cycle of 5, 6 gives 1, 10 gives
    // 5, and 0 gives 5, since adding the cycle lifts the negative remainder.
    return ((days - 1) % cycle + cycle) % cycle + 1;
}

bool DailyModel::canGetLoginReward() const {
    return !ServerTimeData->isToday(lottery_.lastdailyrewarddate());
}

void DailyModel::takeLoginReward() {
    // The date is taken when asking, so an answer after midnight still counts for the day of the
    // request.
    take(pb::SceTakeLottery::DailyLogin, [this, today = ServerTimeData->dateNow()](const auto&) {
        lottery_.set_lastdailyrewarddate(today);
        given.emit();
    });
}

void DailyModel::noteLoginReward() const {
    if (lottery_.lastdailyrewarddate() == 0) return;
    const std::string latest = std::to_string(lottery_.lastdailyrewarddate()) + "_",
                      before = LocalStore->getString(ownKey(loginRewardDates));
    // A date that already leads isn't noted again. All entries are equally long, 9 characters, so
    // the cut keeps whole dates: with a cycle of 5, the new one and 4 before it.
    if (!before.starts_with(latest))
        LocalStore->put(ownKey(loginRewardDates),
                        latest + before.substr(0, latest.size() * (GameDataLottery::maxunbreak - 1)));
}

bool DailyModel::tookLoginReward(int daysAgo) const {
    return std::ranges::any_of(words(LocalStore->getString(ownKey(loginRewardDates)), "_"),
                               [&](const std::string& date) {
                                   return daysBetween(numberOf(date), ServerTimeData->dateNow()) == daysAgo;
                               });
}

std::optional<int> DailyModel::left(const DailyChest& chest) const {
    switch (chest.id) {
        case pb::SceTakeLottery::FreeLottery:
            return ServerTimeData->isToday(lottery_.lastfreelotterydate()) ? 0 : 1;
        case pb::SceTakeLottery::SuperGemLottery:
            return GameDataLottery::supernum -
                   (ServerTimeData->isToday(lottery_.superlotterydate()) ? lottery_.superlotterycount() : 0);
        default:
            return std::nullopt;
    }
}

void DailyModel::open(const DailyChest& chest) {
    // When the last opening was on another day, left() gives the full number, so this is 0 and the
    // count starts again at 1.
    const int today = ServerTimeData->dateNow(), before = GameDataLottery::supernum - left(chest).value_or(0);
    take(chest.id, [this, id = chest.id, today, before](const pb::SseTakeLottery& answer) {
        if (id == pb::SceTakeLottery::FreeLottery) lottery_.set_lastfreelotterydate(today);
        if (id == pb::SceTakeLottery::SuperGemLottery) {
            lottery_.set_superlotterydate(today);
            lottery_.set_superlotterycount(before + 1);
        }
        opened.emit(answer.rewardid());
    });
}

void DailyModel::take(pb::SceTakeLottery::Type type, std::function<void(const pb::SseTakeLottery&)> granted) {
    pb::SceTakeLottery request;
    request.set_type(type);
    orders.send(request, type, [this, granted = std::move(granted)](const pb::SseTakeLottery& answer) {
        granted(answer);
        changed.emit();
    });
}

void DailyModel::sync() { Transport->Send(pb::SceLotterySync()); }

void DailyModel::restoreOriginal() { lottery_.Clear(); }

}  // namespace korvalt
