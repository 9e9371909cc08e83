#include "game/march/WarTarget.h"

#include "base/Config.h"
#include "protocol/arena.pb.h"
#include "protocol/attack.pb.h"
#include "protocol/campaign.pb.h"
#include "protocol/halloween.pb.h"
#include "protocol/tower.pb.h"
#include "state/BattleData.h"

namespace korvalt {
namespace {

template <class Request>
Request toTile() {
    Request request;
    request.set_x(Config->attackPx);
    request.set_y(Config->attackPy);
    if constexpr (requires { request.set_uid(""); }) request.set_uid(Config->attackUid);
    return request;
}

}  // namespace

bool sendArmy(const WarTarget& target, int general, const Formation& army) {
    const auto send = [&](auto request, bool marches = false) {
        request.set_general(general);
        army.writeTo(request);
        return BattleData->orders.send(
            request, 0, marches ? OnAnswer() : [] {});
    };
    switch (target.kind) {
        case WarTarget::Campaign: {
            pb::SceDramaAttack request;
            request.set_fightpointid(target.fightPoint);
            return send(request);
        }
        case WarTarget::Tower:
            return send(pb::SceMarchAttackTower());
        case WarTarget::Arena: {
            pb::SceArenaAttack request;
            request.set_targetuid(target.rival);
            request.set_revengeid(target.revenge);
            return send(request);
        }
        case WarTarget::Halloween: {
            pb::SceActivityHalloweenAttack request;
            request.set_fightpointid(target.fightPoint);
            return send(request);
        }
        case WarTarget::Tile:
            break;
    }
    if (target.help) return send(toTile<pb::SceMarchHelpDefend>(), true);
    if (Config->attackTarget == TargetKind::Boss) return send(toTile<pb::SceMarchAttackWorldBoss>(), true);
    if (Config->attackTarget == TargetKind::Resource) return send(toTile<pb::SceMarchAttackRes>(), true);
    auto request = toTile<pb::SceMarchAttackCity>();
    request.set_useforceattack(target.force);
    return send(request, true);
}

bool sendDefence(int general, const Formation& army) {
    pb::SceMarchDefend request;
    request.set_general(general);
    army.writeTo(request);
    return BattleData->orders.send(request, BattleModel::defenceId);
}

}  // namespace korvalt
