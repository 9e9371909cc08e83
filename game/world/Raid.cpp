#include "game/world/Raid.h"

#include <utility>

#include "base/Config.h"
#include "game/march/Army2War.h"
#include "state/BuffData.h"
#include "state/ResourceData.h"
#include "ui/AlertMsg.h"

namespace korvalt {

void offerScout(const WorldTarget& target, std::function<void()> sent) {
    const int cost = target.scoutCost();
    if (ResourceData->value(Resource::Gold) < cost)
        return void(AlertMsg->showDialog("KV_EQUIP_ENHANCE_TIP3"));
    AlertMsg->showDialog({"KV_Cast_Coin_ToFind", cost}, {.ok = [target, sent = std::move(sent)] {
                             if (WorldData->scout(target) && sent) sent();
                         }});
}

void giveUpShield(std::function<void()> attack) {
    if (BuffData->find(BuffType::AttackImunity))
        AlertMsg->showDialog("KV_NEWPLAYER_ATTACK_TIP", {.ok = std::move(attack)});
    else
        attack();
}

void raid(const WorldTarget& target, const WarTarget& how) {
    Config->attackPx = target.tile.x;
    Config->attackPy = target.tile.y;
    Config->attackUid = target.uid;
    Config->attackTarget = target.isBoss     ? TargetKind::Boss
                           : target.isCity() ? TargetKind::City
                                             : TargetKind::Resource;
    Army2War::create(how);
}

}  // namespace korvalt
