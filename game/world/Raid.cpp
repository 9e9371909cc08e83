#include "game/world/Raid.h"

#include <utility>

#include "base/ItemId.h"
#include "game/march/Army2War.h"
#include "game/world/QGAlert.h"
#include "state/BuffData.h"
#include "state/CollectData.h"
#include "state/StorageData.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

// Attacks on allies need a confirmation, since the button to attack is the first one on a city's card and
// easily tapped by mistake.
void spareAllies(const pb::SseBattleGrid& lord, std::function<void()> attack) {
    if (UnionData->isAlly(lord.userunionname()))
        AlertMsg->showDialog({"KV_ATTACK_ALLY", lord.username()},
                             {.ok = std::move(attack), .destroys = true});
    else
        attack();
}

// An attack ends the player's own shield, so he is asked first.
void giveUpShield(std::function<void()> attack) {
    if (BuffData->find(BuffType::AttackImunity))
        AlertMsg->showDialog("KV_NEWPLAYER_ATTACK_TIP", {.ok = std::move(attack)});
    else
        attack();
}

// Attacks a protected city. This takes a war horn: one that the player has used already and that still works,
// or one that he uses now.
void force(const WorldTarget& city) {
    if (BuffData->find(BuffType::ForceAttack)) return raid(city);
    if (StorageData->count(ItemId::WarHorn) == 0) return void(AlertMsg->showDialog("KV_QG_NO_QG_PROP"));
    open<QGAlert>([city] { Army2War::create({.place = city, .force = true}); });
}

}  // namespace

void offerScout(const WorldTarget& target, std::function<void()> sent) {
    const int cost = target.scoutCost();
    if (!canPay({Currency::Gold, static_cast<double>(cost)})) return;
    AlertMsg->showDialog({"KV_Cast_Coin_ToFind", cost}, {.ok = [target, sent = std::move(sent)] {
                             if (WorldData->scout(target) && sent) sent();
                         }});
}

void raid(const WorldTarget& target) {
    const auto attack = [target] { Army2War::create({.place = target}); };
    const LandObject* there = WorldData->at(target.tile);
    if (target.res != 0 && there && UnionData->isAlly(there->unionname()))
        AlertMsg->showDialog("KV_ATTACK_ALLY_ARMY", {.ok = attack, .destroys = true});
    else
        attack();
}

void raid(const WorldTarget& city, const pb::SseBattleGrid& lord) {
    if (!city.isCity()) return raid(city);
    if (lord.newplayerprotect()) return void(AlertMsg->showDialog("KV_NEWPLAYER_CANT_SPY_AT"));
    const auto attack = [city, isProtected = lord.protect()] { isProtected ? force(city) : raid(city); };
    spareAllies(lord, [attack] { giveUpShield(attack); });
}

void lookAgain(Dialog& window, const WorldTarget& target, Place then) {
    if (!target.isCity()) return then(target, {});
    const auto tell = [target, then = std::move(then)](const pb::SseBattleGrid& lord) {
        if (lord.username().empty()) {
            CollectData->gray(target.uid);
            return void(AlertMsg->showDialog("KV_Relocate_Yet"));
        }
        WorldTarget now = target;
        now.name = lord.username();
        now.level = lord.userlevel();
        then(now, lord);
    };
    WorldData->askForLord(target.tile, window.whileOpen(tell));
}

}  // namespace korvalt
