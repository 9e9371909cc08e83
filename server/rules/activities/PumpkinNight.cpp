/*
 * Runs an event in which a player sends an army against ghosts and wins pumpkins, from which
 * equipment is made. The state is two counters of fights in player.pumpkins() and the date they
 * belong to; follow starts them anew each day and drops them when the event is over. An attack is
 * first counted or paid for, then fought, and a win is rewarded.
 */
#include "base/GameData.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Battle.h"
#include "server/rules/Equipment.h"
#include "server/rules/Items.h"
#include "server/rules/Leadership.h"
#include "server/rules/Lord.h"
#include "server/rules/Marches.h"
#include "server/rules/activities/Calendar.h"

namespace korvalt::server {

namespace {

using namespace GameDataHalloween;
using Fights = pb::SseActivityHalloweenLoad;

void follow(Player& player) {
    if (!isRunning(player, ActivityId::PumpkinNight)) {
        player.clear_pumpkins();
        // With the day gone too, the next run can't take old counts for its own: an unset day is 0
        // and equals no date.
        player.clear_pumpkin_day();
        return;
    }
    const int today = dateOf(player);
    if (player.pumpkin_day() == today) return;
    player.set_pumpkin_day(today);
    player.mutable_pumpkins()->set_ghostcnt(0);
    player.mutable_pumpkins()->set_evilcnt(0);
}

void look(Player& player, const pb::SceActivityHalloweenLoad&, Fights& answer) {
    requireRunning(player, ActivityId::PumpkinNight);
    answer = player.pumpkins();
}

// Free fights come in order, and ghostcnt tells which is next: after two of them only
// firstfreefight + 2 is accepted. The count rises before the battle, so a lost one is used up as
// well.
void countFree(Fights& fights, int fight) {
    require(fights.ghostcnt() < freefights && fight == firstfreefight + fights.ghostcnt(),
            Refusal::Impossible);
    fights.set_ghostcnt(fights.ghostcnt() + 1);
}
void payFor(Player& player, int fight) {
    require(fight >= firstpaidfight && fight <= lastpaidfight, Refusal::Impossible);
    require(player.vip().level() > paidlevel, Refusal::Vip);  // players see one less
    Fights& fights = *player.mutable_pumpkins();
    // The price depends on the paid fights already fought today, so it is read before the count
    // rises: the fifth costs fightcost(4), the sixth fightcost(5).
    payGems(player, fightcost(fights.evilcnt()));
    fights.set_evilcnt(fights.evilcnt() + 1);
}

void attack(Player& player, const pb::SceActivityHalloweenAttack& request,
            pb::SseActivityHalloweenAttack& answer) {
    requireRunning(player, ActivityId::PumpkinNight);
    const int fought = request.fightpointid();
    const bool isFree = fought < firstpaidfight;
    const Formation formation = formationOf(request.soilder());
    auto& leader = requireAtHome(player, request.general(), formation);
    // Comes after the check of the general and his soldiers, so that a refused formation uses up
    // neither a free fight nor gems.
    isFree ? countFree(*player.mutable_pumpkins(), fought) : payFor(player, fought);

    const Row ghosts = tables().get("ActivityNPC", fought);
    pb::PB_BattleProfile battle = fight(player, armyOf(player, leader, formation), guardOf(ghosts));
    battle.mutable_info()->set_srcuid(player.uid());
    // Stands outside the branch for a win, since the fallen are lost in a defeat too.
    bury(player, battle.attacker());
    if (battle.info().attackerwin()) {
        // Free fights bring the pumpkin of the first recipe, paid ones that of the second.
        const Reward pumpkin{RewardType::Prop, std::to_string(recipes[isFree ? 0 : 1].item), 1};
        *battle.add_reward() = itemOf(pumpkin);
        giveReward(player, battle.reward(0));
        teachAttacker(player, leader, lessonOf(ghosts.integer("Generallevel")), battle);
    }
    answer.set_fightpoint(fought);
    *answer.mutable_battle() = battle;
}

// Making equipment from pumpkins, and activating it, is still possible after the event.
void make(Player& player, const pb::SceActivityHalloweenMake& request) {
    const Recipe* made = recipe(request.index());
    require(made, Refusal::Impossible);
    // Takes the pumpkins first: without enough of them the request is refused here, and nothing is
    // made.
    takeItem(player, made->item, made->number);
    giveEquipment(player, made->equipment);
}

void activate(Player& player, const pb::SceEquipmentActive& request) {
    auto* item = find(player.mutable_equipment()->mutable_equipment(), request.equipmentid());
    // An item that the player doesn't own is refused like one that is active already, so nobody
    // pays twice.
    require(item && !item->active(), Refusal::Impossible);
    payGems(player, activecost);
    item->set_active(true);
}

}  // namespace

// Ghosts guard pumpkins, of which players make equipment that lasts for a while.
const Feature feature([](Rules& rules) {
    rules.always(follow);
    rules.on(look);
    rules.on(attack);
    rules.on(make);
    rules.on(activate);
});

}  // namespace korvalt::server
