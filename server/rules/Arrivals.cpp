/*
 * Settles what happens when a march reaches its target. The state of the march picks the handler,
 * which first checks that the target is still there, then fights, takes the losses out of the
 * armies and sends the march home or lets it stay to gather or to help. A battle record is filled
 * step by step on the way and copied into the letters, so spoils, treasures and points have to be
 * in it before it is reported.
 */
#include "server/rules/Arrivals.h"

#include <algorithm>

#include "base/Yield.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Gathering.h"
#include "server/rules/Leadership.h"
#include "server/rules/Mail.h"
#include "server/rules/Missions.h"
#include "server/rules/Neighbours.h"
#include "server/rules/Resources.h"
#include "server/rules/Tower.h"
#include "server/rules/WorldMap.h"
#include "server/rules/activities/GiantHunt.h"
#include "server/rules/activities/WorldTreasures.h"

namespace korvalt::server {

namespace {

using pb::PB_BattleProfile;
using pb::SseMarch;

// The letter gets a copy of the record as it stands, so nothing added to the battle afterwards
// reaches the reader.
void report(Player& lord, const PB_BattleProfile& battle) {
    if (homeOfNeighbour(lord.uid())) return;  // nobody reads his letters
    *write(lord, pb::PB_Mail::BattleReport).mutable_battlereport()->mutable_battle() = battle;
}

// Takes the losses of a battle from an army.
void settleArmy(Player& lord, March& march, PB_BattleProfile::Force& force) {
    takeInWounded(lord, force);
    for (int i = 0; i < march.soilder_size(); ++i) {
        // Slots are matched by position, so the force needs an entry in soilderover for each slot
        // of the march.
        const int left = force.soilderover(i).num();
        march.mutable_soilder(i)->set_num(left);
        // An emptied slot loses its kind too but stays in the list: 10003 with 200 soldiers
        // becomes 0 with 0, and the slots behind it keep their positions.
        if (left == 0) march.mutable_soilder(i)->set_index(0);
    }
}

// The general who has won learns from the battle. Returns the experience.
int teachWinner(Player& lord, const March& march, PB_BattleProfile::Force& force, int opponentLevel) {
    auto& leader = leaderOf(lord, march);
    const int exp = expOfBattle(lord, leader, lessonOf(opponentLevel));
    // What learn returns goes into the record, so that the report can tell of it.
    force.mutable_general()->set_addedlevel(learn(leader, exp));
    return exp;
}

// The target lord is read from the uid of the march, so attackResource has to enter the holder
// there before it fights.
PB_BattleProfile::Info aboutBattle(PB_BattleProfile::Type type, const Player& player, const March& march) {
    PB_BattleProfile::Info info;
    info.set_type(type);
    info.set_srcuid(player.uid());
    info.set_srcx(player.march().x());
    info.set_srcy(player.march().y());
    info.set_taruid(march.uid());
    info.set_tarx(march.x());
    info.set_tary(march.y());
    info.set_resid(march.targetres());
    info.set_forceattack(std::ranges::count(player.forced_march(), march.id()) > 0);
    return info;
}

// Fights against the army of another lord, or against guards.
PB_BattleProfile clash(PB_BattleProfile::Type type, Player& player, March& march, const Army& enemy,
                       Player* lord = nullptr, March* army = nullptr) {
    PB_BattleProfile battle = fight(player, armyOf(player, leaderOf(player, march), march.soilder()), enemy);
    // Merged, not assigned, because fight has already put the outcome into info, and an assignment
    // would wipe out attackerwin.
    battle.mutable_info()->MergeFrom(aboutBattle(type, player, march));
    auto &attacker = *battle.mutable_attacker(), &defender = *battle.mutable_defender();
    settleArmy(player, march, attacker);
    // Guards have no march that could take losses. Whoever passes an army must pass its lord as
    // well, for he is used without a check.
    if (army) settleArmy(*lord, *army, defender);
    auto& exp = *battle.mutable_addedexp();
    // Only the winner learns, by the level of the other side's general as the record tells it.
    // Guards who win learn nothing.
    if (battle.info().attackerwin())
        exp.set_attackeraddedexp(teachWinner(player, march, attacker, defender.general().level()));
    else if (army)
        exp.set_defenderaddedexp(teachWinner(*lord, *army, defender, attacker.general().level()));
    return battle;
}
// Passes the march of the defender along with his army, so that both sides bear their losses and
// either general can learn.
PB_BattleProfile clash(PB_BattleProfile::Type type, Player& player, March& march, Player& lord, March& army) {
    return clash(type, player, march, armyOf(lord, leaderOf(lord, army), army.soilder()), &lord, &army);
}

// The record of an attack on a city that nobody defends.
PB_BattleProfile walkIn(Player& player, const March& march, const Player& lord) {
    // No fight is run here, so the outcome is set by hand and both sides keep as many soldiers as
    // they came with. Nobody gains experience.
    PB_BattleProfile record;
    *record.mutable_info() = aboutBattle(PB_BattleProfile::City_Vs_Player, player, march);
    record.mutable_info()->set_attackerwin(true);
    *record.mutable_attacker() = armyOf(player, leaderOf(player, march), march.soilder()).told;
    *record.mutable_attacker()->mutable_soilderover() = record.attacker().soilder();
    *record.mutable_defender() = armyOf(lord, {}, {}).told;
    *record.mutable_defender()->mutable_soilderover() = record.defender().soilder();
    return record;
}

void addSpoils(PB_BattleProfile& battle, pb::SseResource::Type type, std::int64_t amount) {
    // Amounts that came out as zero leave no empty line in the report.
    if (amount <= 0) return;
    auto& told = *battle.add_resource();
    told.set_type(type);
    told.set_num(amount);
}

// Takes the same share of each resource, in all as much as the army can carry.
void plunder(Player& lord, March& march, PB_BattleProfile& battle) {
    std::int64_t all = 0;
    for (const auto& stored : lord.resource().res()) all += unprotected(lord, stored.type());
    // If 6000 and 4000 lie unprotected and the army can carry 4000, the share is 0.4 and it takes
    // 2400 and 1600. An army that can carry more than there is takes everything unprotected, and
    // empty stores give a share of 0.
    const double share = all > 0 ? std::min(1.0, loadOf(tables(), march.soilder()) / all) : 0;
    // A copy, because gain changes the lord's stores while the loop runs over them.
    const pb::SseResource stores = lord.resource();
    for (const auto& stored : stores.res()) {
        // Rounding down keeps the sum of the parts within the load of the army.
        const auto taken = static_cast<std::int64_t>(share * unprotected(lord, stored.type()));
        if (taken == 0) continue;
        gain(lord, stored.type(), -taken);
        auto& load = *march.add_resource();
        load.set_type(stored.type());
        load.set_num(taken);
        addSpoils(battle, stored.type(), taken);
    }
}

// The attacker meets one after the other of those who help the lord, in the order that the lord has chosen.
// Returns whether he has beaten them all.
bool beatAllies(Player& player, March& march, Player& lord) {
    // A copy, so that the loop does not depend on the lord's list while beaten armies are sent
    // home.
    const auto helpers = lord.march_help().unionhelpmarch();
    for (const March& help : helpers) {
        Player* ally = world().find(help.srcuid());
        March* army = ally ? find(ally->mutable_march()->mutable_march(), help.id()) : nullptr;
        // An entry may outlive the help it stands for: the ally or his army may be gone, or the
        // army may not stand in the city. A lord does not fight his own army that helps here
        // either.
        if (!army || army->state() != SseMarch::HelpDefend || ally == &player) continue;
        // Losses stay in the march from one fight to the next: 800 soldiers who lose 150 meet the
        // next ally with 650.
        PB_BattleProfile battle = clash(PB_BattleProfile::City_Vs_HelpDefned, player, march, *ally, *army);
        battle.mutable_info()->set_behelpdefendname(lord.user().name());
        const bool wins = battle.info().attackerwin();
        if (wins) goHome(*ally, *army);
        report(player, battle);
        report(*ally, battle);
        // The first defeat ends the attack, and the allies further down the list do not fight.
        if (!wins) return false;
    }
    return true;
}

// Tells the lord's alliance of a battle, and where the other lord lives.
void logBattle(const Player& lord, const std::string& event, const Player& other) {
    if (!allianceOf(lord.uid())) return;
    const std::string place = std::to_string(other.march().x()) + ", " + std::to_string(other.march().y());
    log(changeAllianceOf(lord), lord.now(), event, {lord.user().name(), other.user().name(), place});
}

// The army goes home without a fight, and a letter tells its lord why.
void turnBack(Player& player, March& march, const char* why, const std::vector<std::string>& words) {
    // A neighbour gets no letter, but his army turns back all the same.
    if (!homeOfNeighbour(player.uid())) {
        auto& text = *writeText(player, pb::PB_Mail::SystemText, why).mutable_text();
        for (const std::string& word : words) text.add_param()->set_text(word);
    }
    goHome(player, march);
}
void findNobody(Player& player, March& march) {
    turnBack(player, march, "KV_LETTER_GONE", {std::to_string(march.x()), std::to_string(march.y())});
}

void attackCity(Player& player, March& march) {
    // The place may have changed while the army was on its way. It must still be a city and belong
    // to the lord the march was sent against, or another lord who has settled there would be
    // attacked in his stead.
    const Land::Tile tile = tileAt(player, march.x(), march.y());
    Player* lord = tile.type() == pb::SseBattleField::CITY && tile.uid() == march.uid()
                       ? world().find(march.uid())
                       : nullptr;
    if (!lord) return findNobody(player, march);
    if (homeOfNeighbour(player.uid()) && areAllies(player.uid(), lord->uid())) return goHome(player, march);
    const bool isForced = std::ranges::count(player.forced_march(), march.id()) > 0;
    // A forced march goes through the shield, any other turns back.
    if (!isForced && secondsOfShield(*lord) > 0)
        return turnBack(player, march, "KV_LETTER_TRUCE", {lord->user().name()});
    // Noted only after the checks above, so a march that turns back does not count as an attack,
    // while one that fails against the allies does.
    noteAttack(player);
    if (beatAllies(player, march, *lord)) {
        // Without a defence at home the attacker walks in, which counts as a win and lets him
        // plunder. If an ally has stopped him before, there is no plunder, no entry in the logs
        // and no provocation.
        March* defence = find(lord->mutable_march()->mutable_march(), homeDefence);
        PB_BattleProfile battle =
            defence ? clash(PB_BattleProfile::City_Vs_Player, player, march, *lord, *defence)
                    : walkIn(player, march, *lord);
        if (battle.info().attackerwin()) {
            disband(*lord, homeDefence);
            // Comes before the reports, since it writes the spoils into the battle.
            plunder(*lord, march, battle);
        }
        report(player, battle);
        report(*lord, battle);
        const bool wins = battle.info().attackerwin();
        // Each alliance gets the entry from its own side, so the words for winning and losing are
        // swapped in the second call.
        logBattle(player, wins ? "Alliance_member_attack_win" : "Alliance_member_attack_lost", *lord);
        logBattle(*lord, wins ? "Alliance_member_defend_lost" : "Alliance_member_defend_win", player);
        provoke(*lord, player);
    }
    goHome(player, march);
}

void attackResource(Player& player, March& march) {
    const Land::Tile tile = tileAt(player, march.x(), march.y());
    // The place must still hold the resource the march was sent for, and the player must not be
    // there already with another army.
    if (tile.res() != march.targetres() || tile.uid() == player.uid()) return goHome(player, march);
    // Null if no lord holds the place, and then the guards fight. An ally is spared unless the
    // march is listed in unkind_march.
    Player* holder = world().find(tile.uid());
    // The holder may be an ally who has arrived first, while both armies were on their way.
    if (holder && areAllies(player.uid(), holder->uid()) &&
        !std::ranges::count(player.unkind_march(), march.id()))
        return turnBack(player, march, "KV_LETTER_ALLY", {holder->user().name()});
    PB_BattleProfile battle;
    std::int64_t taken = 0;
    if (holder) {
        // Used without a check, so a place with a holder must have an army of his for which
        // isGatheringAt is true.
        March& army = *std::ranges::find_if(*holder->mutable_march()->mutable_march(),
                                            [&](const March& army) { return isGatheringAt(army, tile); });
        march.set_uid(holder->uid());
        if (army.resource().empty()) load(*holder, army);
        // A copy from before the battle, which the spoils are reckoned from later.
        const auto gathered = army.resource();
        battle = clash(PB_BattleProfile::Res_Vs_Player, player, march, *holder, army);
        // The battle may have cost the holder soldiers, so his gathering is planned again. This
        // matters when he has won and stays.
        planGathering(army);
        if (battle.info().attackerwin()) {
            for (const auto& lost : gathered) {
                // Those who have survived must be able to carry it: of 5000 gathered, an army that
                // can load 3000 takes 3000.
                taken = std::min(static_cast<std::int64_t>(lost.num()),
                                 static_cast<std::int64_t>(loadOf(tables(), march.soilder())));
                addSpoils(battle, lost.type(), taken);
            }
            goHome(*holder, army);
        }
        report(*holder, battle);
    } else {
        const Row point = tables().get("Resource", march.targetres());
        battle = clash(PB_BattleProfile::Res_Vs_Npc, player, march, guardOf(point));
        // Only guards leave a treasure to find, and it has to be in the battle before the player
        // gets his report.
        if (battle.info().attackerwin()) findTreasure(player, point, battle);
    }
    report(player, battle);
    // The holder was entered for the record only. An army that stays here to gather has no lord as
    // its target.
    march.clear_uid();
    if (!battle.info().attackerwin()) return goHome(player, march);
    noteConquest(player, tables().get("Resource", march.targetres()).integer("Level"));
    march.set_state(SseMarch::AttackResourceDig);
    // What was taken from the holder is handed over as the amount the gathering begins with.
    beginGathering(march, player.now(), taken);
}

void attackBoss(Player& player, March& march) {
    const Boss* boss = bossAt(player.region(), march.x(), march.y());
    if (!boss) return findNobody(player, march);
    // Built before the clash, which takes the losses out of the march, so that the boss is struck
    // with the strength the army arrived with.
    const Army army = armyOf(player, leaderOf(player, march), march.soilder());
    PB_BattleProfile battle = clash(PB_BattleProfile::WorldBoss, player, march, stonesOf(*boss, army));
    pb::PB_Item& points = *battle.add_reward();
    points.set_type(pb::PB_Item::Score);
    // The points are added to the battle as a reward ahead of the report. The army goes home
    // whether it has won or not.
    points.set_num(strikeBoss(player, army));
    report(player, battle);
    goHome(player, march);
}

void help(Player& player, March& march) {
    const Land::Tile tile = tileAt(player, march.x(), march.y());
    if (tile.uid() != march.uid()) return findNobody(player, march);
    // The army stays in the city. This is the state beatAllies looks for, so from now on it fights
    // for the lord it helps.
    march.set_state(SseMarch::HelpDefend);
}

}  // namespace

// Expects a march that has just reached its target. In a state without a handler of its own, the
// army is simply sent home.
void arrive(Player& player, March& march) {
    switch (march.state()) {
        case SseMarch::AttackCityForward:
            return attackCity(player, march);
        case SseMarch::AttackResourceForward:
            return attackResource(player, march);
        case SseMarch::AttackWorldBossForward:
            return attackBoss(player, march);
        case SseMarch::HelpDefendForward:
            return help(player, march);
        case SseMarch::AttackTower:
            return climbOn(player, march);
        default:
            return goHome(player, march);
    }
}

}  // namespace korvalt::server
