/*
 * Sends the orders of the pumpkin night and shows what comes of them. make() and activate() only
 * send a request; the battle, the thing made or the helmet appears when the server's answer
 * arrives with result 0.
 */
#include "game/activity/ActHalloweenData.h"

#include "game/activity/PumpkinPieces.h"
#include "game/battle/SceneBattle.h"
#include "protocol/general.pb.h"
#include "state/EquipData.h"
#include "state/StorageData.h"

namespace korvalt {

PumpkinNight::PumpkinNight() : ToldActivity("ActHalloweenData") {
    hold(Transport->on<pb::SseActivityHalloweenAttack>([](const pb::SseActivityHalloweenAttack& answer) {
        if (answer.result() == 0) playBattle(answer.battle(), {.activityFight = answer.fightpoint()});
    }));
    hold(Transport->on<pb::SseActivityHalloweenMake>([](const pb::SseActivityHalloweenMake& answer) {
        // The answer names the recipe by its index; if there is none of that index, nothing opens.
        const auto* const recipe = GameDataHalloween::recipe(answer.index());
        if (answer.result() == 0 && recipe) open<PumpkinMade>(*recipe);
    }));
    hold(Transport->on<pb::SseEquipmentActive>([](const pb::SseEquipmentActive& answer) {
        if (answer.result() == 0) open<HelmetShines>(answer.equipmentid());
    }));
}

void PumpkinNight::load() const { Transport->Send(pb::SceActivityHalloweenLoad()); }

bool PumpkinNight::make(int item) {
    pb::SceActivityHalloweenMake request;
    request.set_index(item);
    // The item is also the key of the order, and the result tells the caller whether it was sent.
    return StorageData->orders.send(request, item);
}

bool PumpkinNight::activate(int equipment) {
    pb::SceEquipmentActive request;
    request.set_equipmentid(equipment);
    // Goes through the orders of the equipment, not of the storage, with the equipment's id as
    // key.
    return EquipData->orders.send(request, equipment);
}

}  // namespace korvalt
