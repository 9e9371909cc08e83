/*
 * Keeps two ladders of gifts for each player, which share one table and one closing time. The plan
 * stores only the id of the next step on each ladder, and taking a step moves that id on by one.
 */
#include "server/Tables.h"
#include "server/rules/Items.h"

namespace korvalt::server {

namespace {

using pb::SceNewUserGrowTake;

constexpr int lastsFor = 60 * 86'400;

int firstStep(SceNewUserGrowTake::Type ladder) {
    for (const Row step : tables().getAll("NewPlayerGrow"))
        if (step.integer("NewerType") == ladder) return step.integer("Id");
    return 0;
}

void begin(Player& player, pb::SseNewUserGrow& plan) {
    plan.set_expire(player.now() + lastsFor);
    plan.set_levelid(firstStep(SceNewUserGrowTake::Level));
    plan.set_powerid(firstStep(SceNewUserGrowTake::Power));
}

void take(Player& player, const SceNewUserGrowTake& request) {
    auto& plan = *player.mutable_growth_plan();
    require(player.now() < plan.expire(), Refusal::ActivityOver);
    const bool ofPower = request.type() == SceNewUserGrowTake::Power;
    const int id = ofPower ? plan.powerid() : plan.levelid();
    const Row step = tables().get("NewPlayerGrow", id);
    const int reached = ofPower ? player.user().power() : player.user().level();
    // Comparing the type ends a ladder: after its last step the id points to no row or to one of
    // the other ladder, and both are refused. This needs the ids of a ladder to follow each other
    // without gaps.
    require(step && step.integer("NewerType") == request.type() && reached >= step.integer("NewerTerm"),
            Refusal::Impossible);
    ofPower ? plan.set_powerid(id + 1) : plan.set_levelid(id + 1);
    giveRewards(player, step);
}

}  // namespace

// Gifts for what a new lord reaches: a ladder of levels and one of battle power, each taken step by step.
const Feature feature([](Rules& rules) {
    rules.begin(begin);
    rules.on(take);
});

}  // namespace korvalt::server
