/*
 * Works out how long an army gathers at a resource point, what it carries off and what the letter
 * about it says. The `start` and `reach` that planning sets are what `load` later counts the goods
 * from.
 */
#include "server/rules/Gathering.h"

#include <algorithm>
#include <cmath>

#include "base/Yield.h"
#include "server/Tables.h"
#include "server/rules/Leadership.h"
#include "server/rules/Mail.h"

namespace korvalt::server {

namespace {

// The longest that an army gathers, however much it could still carry.
constexpr int secondsOfPoint = 10 * 3600;

Row pointOf(const March& march) { return tables().get("Resource", march.targetres()); }

// How much the army gathers in a second.
double speedOf(const March& march) {
    // The bonus is in percent: 25 makes the army 1.25 times as fast.
    return pointOf(march).number("Speed") *
           (1 + troopBonus(march.general().equipment(), TroopHelp::Gathering) / 100);
}

}  // namespace

void planGathering(March& march) {
    const double speed = speedOf(march);
    // A load of 1000 at 0.3 a second takes 3334 seconds, rounded up so that it is full by then.
    // Without any speed, gathering ends at once.
    const double seconds = speed > 0 ? std::ceil(loadOf(tables(), march.soilder()) / speed) : 0;
    march.set_reach(march.start() + static_cast<int>(std::min<double>(seconds, secondsOfPoint)));
    march.clear_resource();
}

void beginGathering(March& march, int now, std::int64_t taken) {
    const double speed = speedOf(march);
    // The start moves back by the time that `taken` would have needed: 500 at a speed of 2 makes
    // it 250 seconds earlier.
    march.set_start(now - (speed > 0 ? static_cast<int>(std::ceil(static_cast<double>(taken) / speed)) : 0));
    planGathering(march);
}

void load(Player& player, March& march) {
    const Row point = pointOf(march);
    // Time after `reach` brings nothing more.
    const int seconds = std::min(player.now(), march.reach()) - march.start();
    auto& load = *march.mutable_resource()->Add();
    load.set_type(static_cast<pb::SseResource::Type>(point.integer("Type", pb::SseResource::FOOD)));
    load.set_num(static_cast<int>(std::min(loadOf(tables(), march.soilder()), speedOf(march) * seconds)));
}

void reportGathering(Player& player, const March& march) {
    auto& report = *write(player, pb::PB_Mail::BackCityReport).mutable_backcityreport();
    report.set_x(march.x());
    report.set_y(march.y());
    report.set_restype(march.targetres());
    for (const auto& load : march.resource()) {
        auto& resource = *report.add_resource();
        resource.set_type(load.type());
        resource.set_num(load.num());
    }
    for (const auto& soldiers : march.soilder()) {
        auto& slot = *report.add_soilder();
        slot.set_index(soldiers.index());
        slot.set_num(soldiers.num());
    }
    nameLeader(march, report);
    *report.mutable_general() = march.general();
}

}  // namespace korvalt::server
