/*
 * Fills the "arrival" layout on the bottom layer with what is known of the player. Name, level and
 * gems are written straight from the user message, while resources, buildings, generals and idle
 * soldiers are read anew from the shared state whenever one of them reports a change. News of the
 * resources also starts the music.
 */
#include "app/ArrivalScene.h"

#include "base/Format.h"
#include "base/Language.h"
#include "base/Sound.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"
#include "state/CityData.h"
#include "state/GeneralData.h"
#include "state/ResourceData.h"
#include "state/SoilderData.h"
#include "ui/Layers.h"

namespace korvalt {

ArrivalScene::ArrivalScene() : View((*Layers)[Layer::Bottom].add(loadLayout("arrival"))) {
    hold(Transport->on<pb::SseUserData>([this](const pb::SseUserData& user) {
        text("name", user.name());
        text("level", korvalt::text("KV_ARRIVAL_LEVEL", user.level()));
        text("gems", rnum(user.gem()));
    }));
    watch(ResourceData->updated, [this] {
        refresh();
        playGameBackMusic();
    });
    watch(CityData->changed, [this] { refresh(); });
    watch(GeneralData->changed, [this] { refresh(); });
    watch(SoilderData->changed, [this] { refresh(); });
}

void ArrivalScene::refresh() {
    // The layout's texts are named by the resource's number, so a resource with the value 1 is
    // written to "resource_1".
    for (const Resource resource : allResources)
        text("resource_" + std::to_string(static_cast<int>(resource)),
             rnum(static_cast<double>(ResourceData->value(resource))));
    int soldiers = 0;
    for (const auto& [kind, count] : SoilderData->idle()) soldiers += count;
    text("city", korvalt::text("KV_ARRIVAL_CITY", CityData->built().size(), GeneralData->count(), soldiers));
}

}  // namespace korvalt
