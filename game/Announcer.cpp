#include "game/Announcer.h"

#include <string>

#include "base/Language.h"
#include "base/Sound.h"
#include "game/city/LevelUp.h"
#include "net/Transport.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "protocol/technology.pb.h"
#include "state/CityData.h"
#include "state/SoilderData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "ui/AlertMsg.h"
#include "ui/BaseWindow.h"

namespace korvalt {
namespace {

void tell(const std::string& message) { AlertMsg->showFloatMsg(message); }

}  // namespace

template <class Answer>
void Announcements::tellSuccess(const char* key) {
    hold(Transport->on<Answer>([key](const Answer& answer) {
        if (answer.result() == 0) tell(text(key));
    }));
}

Announcements::Announcements() {
    hold(Transport->on<pb::SseCityUpdate>([](const pb::SseCityUpdate& update) {
        if (update.constructionupdate_size() > 0) playEffect("sound/20.mp3");
    }));
    watch(CityData->finished, [](const Construction& built) {
        if (isField(built.type) && built.level == 1) tell(text("KV_WILD_BUILD_SUCCESS", titleOf(built.type)));
        // While it can be seen, the board tells it.
        if (built.level > 1 && DialogManager->find<BaseWindow>()) tell(levelUpText(built));
    });

    hold(Transport->on<pb::SseTechnologyUpdate>([] { playEffect("sound/21.mp3"); }));
    watch(TechnologyData->finished, [](Technology type) {
        tell(text("technology_train_complete", text(TechnologyData->row(type).text("Name"))));
    });

    watch(SoilderData->trainingFinished, [] { tell(text("soldier_build_complete")); });
    watch(SoilderData->trainingCancelled, [] { tell(text("soldier_build_Cancel_complete")); });

    tellSuccess<pb::SseCityUnlockBuildNum>("KV_VIP_BUY_BUILD_COUNT_OK");
    tellSuccess<pb::SseSkillUpgrade>("Skill_upgrade_success");
    tellSuccess<pb::SseSkillReset>("Skill_reset_success");
    tellSuccess<pb::SseEquipmentUpgrade>("KV_EQUIP_ENHANCE_SUCCESS");
    hold(Transport->on<pb::SsePropBuy>([](const pb::SsePropBuy& answer) {
        if (answer.result() == 0 && answer.buytype() == BagModel::fromShop) tell(text("KV_BUY_PROP_SUCCESS"));
    }));
    hold(Transport->on<pb::SseEquipmentCapacityFull>([] { tell(text("KV_EQUIP_FULL")); }));
}

}  // namespace korvalt
