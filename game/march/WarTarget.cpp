/*
 * Turns a target, a general and a formation into the one request that fits them. sendArmy()
 * chooses the message by the kind of target, and its small lambdas add what the messages share
 * before the order goes to BattleData. Defences take a shorter way of their own, with a fixed id.
 */
#include "game/march/WarTarget.h"

#include <utility>

#include "protocol/arena.pb.h"
#include "protocol/attack.pb.h"
#include "protocol/campaign.pb.h"
#include "protocol/halloween.pb.h"
#include "protocol/tower.pb.h"
#include "state/BattleData.h"
#include "state/CollectData.h"
#include "state/GeneralData.h"

namespace korvalt {

bool sendArmy(const WarTarget& target, int general, const Formation& army) {
    GeneralData->noteLeader(general);
    // Generic, because the request types share no base with these setters: each one only needs
    // set_general() and whatever writeTo() fills in.
    const auto send = [&](auto request, OnAnswer granted = {}, std::function<void(int)> refused = {}) {
        request.set_general(general);
        army.writeTo(request);
        return BattleData->orders.send(request, 0, std::move(granted), std::move(refused));
    };
    // A fight needs no further news: its answer contains the battle. Of a march, the server tells separately.
    const auto fight = [&](auto request) { return send(request, [] {}); };
    const auto march = [&](auto request) {
        const WorldTarget& place = target.place;
        request.set_x(place.tile.x);
        request.set_y(place.tile.y);
        // Only some of the march messages have a uid. The check is made at compile time for each
        // type, so the others compile without one.
        if constexpr (requires { request.set_uid(""); }) request.set_uid(place.uid);
        return send(request, {}, CollectData->missIfGone(place));
    };
    switch (target.kind) {
        case WarTarget::Campaign: {
            pb::SceDramaAttack request;
            request.set_fightpointid(target.fightPoint);
            return fight(request);
        }
        case WarTarget::Tower:
            return fight(pb::SceMarchAttackTower());
        case WarTarget::Arena: {
            pb::SceArenaAttack request;
            request.set_targetuid(target.rival);
            request.set_revengeid(target.revenge);
            return fight(request);
        }
        case WarTarget::Halloween: {
            pb::SceActivityHalloweenAttack request;
            request.set_fightpointid(target.fightPoint);
            return fight(request);
        }
        // Places on the map are told apart below, where the order of the questions counts.
        case WarTarget::World:
            break;
    }
    // Help is asked about first, because the place is then a city too and would otherwise be
    // attacked. What is neither boss nor city gets the request for resources.
    if (target.help) return march(pb::SceMarchHelpDefend());
    if (target.place.isBoss) return march(pb::SceMarchAttackWorldBoss());
    if (!target.place.isCity()) return march(pb::SceMarchAttackRes());
    pb::SceMarchAttackCity request;
    request.set_useforceattack(target.force);
    return march(request);
}

bool sendDefence(int general, const Formation& army) {
    pb::SceMarchDefend request;
    request.set_general(general);
    army.writeTo(request);
    // The defence goes under its own id, where armies that set out pass 0.
    return BattleData->orders.send(request, BattleModel::defenceId);
}

}  // namespace korvalt
