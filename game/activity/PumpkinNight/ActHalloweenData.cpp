/*
 * Connects the server's answers to the screen: an accepted fight is played and the counts are then
 * asked for again, while an item made by a recipe opens its announcement.
 */
#include "game/activity/PumpkinNight/ActHalloweenData.h"

#include "game/activity/PumpkinNight/PumpkinPieces.h"
#include "game/battle/SceneBattle.h"
#include "protocol/general.pb.h"
#include "state/EquipData.h"
#include "state/StorageData.h"

namespace korvalt {

PumpkinNight::PumpkinNight() : ToldActivity("ActHalloweenData") {
    hold(Transport->on([this](const pb::SseActivityHalloweenAttack& answer) {
        if (answer.result() != 0) return;
        playBattle(answer.battle(), {.activityFight = answer.fightpoint()});
        load();  // how many fights are left
    }));
    watch(StorageData->made, [](int item) {
        if (const auto* const recipe = GameDataHalloween::recipe(item)) open<PumpkinMade>(*recipe);
    });
}

bool PumpkinNight::activate(int equipment) {
    // The callback marks the piece active before HelmetShines opens, since that dialog later looks
    // the piece up in EquipData to show it.
    return EquipData->orders.send(&pb::SceEquipmentActive::set_equipmentid, equipment, [equipment] {
        EquipData->activate(equipment);
        open<HelmetShines>(equipment);
    });
}

}  // namespace korvalt
