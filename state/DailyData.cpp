#include "state/DailyData.h"

#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "base/Timers.h"
#include "net/Transport.h"

namespace korvalt {
namespace {

double untilTomorrow() {
    constexpr int behind = 2;  // seconds that the day may begin later for the server
    const std::int64_t midnight = endOfDate(ServerTimeData->intDate());
    return 1000.0 * static_cast<double>(midnight + behind - ServerTimeData->serverNowTimeS());
}

}  // namespace

DailyModel::DailyModel() {
    hold(Transport->on<pb::SseLottery>([this](const pb::SseLottery& message) {
        lottery_ = message;
        midnight_ = setTimeout([this] { sync(); }, untilTomorrow());
        changed.emit();
    }));
}

int DailyModel::getContinuousDaily() const {
    constexpr int cycle = GameDataLottery::maxunbreak;
    const int days = lottery_.has_unbreaklogin() ? lottery_.unbreaklogin() : 1;
    return ((days - 1) % cycle + cycle) % cycle + 1;
}

bool DailyModel::canGetLoginReward() const {
    return lottery_.lastdailyrewarddate() != ServerTimeData->intDate();
}

void DailyModel::takeLoginReward() { take(pb::SceTakeLottery::DailyLogin, true); }

std::optional<int> DailyModel::left(const DailyChest& chest) const {
    const int today = ServerTimeData->intDate();
    switch (chest.id) {
        case pb::SceTakeLottery::FreeLottery:
            return lottery_.lastfreelotterydate() != today ? 1 : 0;
        case pb::SceTakeLottery::SuperGemLottery:
            return GameDataLottery::supernum -
                   (lottery_.superlotterydate() == today ? lottery_.superlotterycount() : 0);
        default:
            return std::nullopt;
    }
}

// One without a limit leaves the state as it is.
void DailyModel::open(const DailyChest& chest) { take(chest.id, left(chest).has_value()); }

void DailyModel::take(pb::SceTakeLottery::Type type, bool changesState) {
    pb::SceTakeLottery request;
    request.set_type(type);
    orders.send(
        request, type, changesState ? OnAnswer() : [] {});
}

void DailyModel::sync() { Transport->Send(pb::SceLotterySync()); }

void DailyModel::restoreOriginal() {
    lottery_.Clear();
    midnight_.reset();
}

}  // namespace korvalt
