/*
 * Gives one general in two steps: earnFirstGeneral notes that the player has earned him, and a
 * later request of the client takes him. Both steps work only while the activity runs.
 */
#include "server/rules/activities/FirstGeneral.h"

#include "server/Tables.h"
#include "server/rules/Generals.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

void take(Player& player, const pb::SceActivityFirstRecruitHTake&) {
    requireRunning(player, ActivityId::FirstGeneral);
    auto& gift = *player.mutable_first_general();
    // Two flags keep it to a single gift: one says that it is earned, the other that it is taken.
    // Earning it again leaves the second one set.
    require(gift.firstrecruitflag() && !gift.takeflag(), Refusal::Impossible);
    gift.set_takeflag(true);
    giveGeneral(player, tables().get("Activity", ActivityId::FirstGeneral).integer("Param0"));
}

}  // namespace

// A general as a gift, for the first recruit of the highest tier.
const Feature feature([](Rules& rules) { rules.on(take); });

void earnFirstGeneral(Player& player) {
    if (isRunning(player, ActivityId::FirstGeneral))
        player.mutable_first_general()->set_firstrecruitflag(true);
}

}  // namespace korvalt::server
