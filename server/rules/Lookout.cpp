/*
 * Keeps for a player the list of other lords' marches in his region that head for his city or for
 * a resource point where his army digs. watch() builds the list anew from the world's marches and
 * carries over only the mark of a paid look. detect() sets that mark for gems, and the next
 * watch() then fills in the kinds of soldiers.
 */
#include "server/rules/Lookout.h"

#include <algorithm>

#include "base/GameData.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Lord.h"
#include "server/rules/Marches.h"

namespace korvalt::server {

namespace {

using pb::SseMarch;
using pb::SseMarchIncome;
using Coming = SseMarchIncome::MarchIncome;

bool comesTo(const Player& player, const March& march) {
    const auto& home = player.march();
    switch (march.state()) {
        case SseMarch::AttackCityForward:
        case SseMarch::HelpDefendForward:
            // The goal must still be where the city stands now, so a march to a place he has left
            // isn't listed.
            return march.uid() == player.uid() && march.x() == home.x() && march.y() == home.y();
        case SseMarch::AttackResourceForward:
            // No uid is compared here: the place decides, and only an army that already digs there
            // counts.
            return std::ranges::any_of(home.march(), [&](const March& own) {
                return own.state() == SseMarch::AttackResourceDig && own.x() == march.x() &&
                       own.y() == march.y();
            });
        default:
            return false;
    }
}

Coming* findComing(Player& player, const std::string& uid, const std::string& march) {
    for (Coming& coming : *player.mutable_march_income()->mutable_marchincome())
        if (coming.uid() == uid && coming.marchid() == march) return &coming;
    return nullptr;
}

Coming describe(const March& march, bool isDetected) {
    Coming coming;
    coming.set_tx(march.x());
    coming.set_ty(march.y());
    coming.set_x(march.srcx());
    coming.set_y(march.srcy());
    coming.set_uid(march.srcuid());
    coming.set_marchid(std::to_string(march.id()));
    coming.set_name(march.srcname());
    coming.set_start(march.start());
    coming.set_reach(march.reach());
    coming.set_level(march.srclevel());
    coming.set_state(march.state());
    coming.set_detected(isDetected);
    for (const auto& soldiers : march.soilder()) {
        auto& seen = *coming.add_soilder();
        // An undetected march shows its numbers, but 0 for each kind.
        seen.set_index(isDetected ? soldiers.index() : 0);
        seen.set_num(soldiers.num());
    }
    nameLeader(march, coming);
    *coming.mutable_general() = march.general();
    return coming;
}

// Finds the armies that come to the player among everybody's marches.
void watch(Player& player) {
    // The old list must live until the end, since findComing() reads the paid marks from it.
    // Marches that no longer come drop out by not being found.
    SseMarchIncome income;
    for (const auto& [uid, other] : world().players()) {
        if (&other == &player || other.region() != player.region()) continue;
        for (const March& march : other.march().march()) {
            if (!comesTo(player, march)) continue;
            const Coming* known = findComing(player, uid, std::to_string(march.id()));
            // Help is shown in full without payment.
            const bool isHelp = march.state() == SseMarch::HelpDefendForward;
            *income.add_marchincome() = describe(march, isHelp || (known && known->detected()));
        }
    }
    std::ranges::stable_sort(*income.mutable_marchincome(), {},
                             [](const Coming& coming) { return coming.reach(); });
    *player.mutable_march_income() = income;
}

void detect(Player& player, const pb::SceDetectMarchIncome& request) {
    constexpr int gemsPerLevel = 2;
    Coming* coming = findComing(player, request.uid(), request.marchid());
    // Refuses a second payment; help counts as detected from the start and so costs nothing.
    require(coming && !coming->detected(), Refusal::Impossible);
    // A sender of level 10 costs 20 gems.
    payGems(player, gemsPerLevel * coming->level());
    coming->set_detected(1);
}

}  // namespace

void addLookoutRules(Rules& rules) {
    rules.on(detect);
    rules.always(watch);
}

}  // namespace korvalt::server
