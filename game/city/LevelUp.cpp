#include "game/city/LevelUp.h"

#include "base/Language.h"
#include "ui/AlertMsg.h"
#include "ui/Animation.h"
#include "ui/BaseWindow.h"

namespace korvalt {

std::string levelUpText(const Construction& risen) {
    return phrase(isField(risen.type) ? "KV_WILD_UPGRADE_SUCCESS" : "KV_CITY_UPGRADE_SUCCESS",
                  titleOf(risen.type));
}

void showLevelUp(engine::Node& board, engine::Vec2 place, const Construction& risen) {
    // A new building is plain to see, and behind a window nobody would see the light.
    if (risen.level < 2 || DialogManager->find<BaseWindow>()) return;
    auto& light = board.make<Animation>("animation/scene/LevelUp.xml");
    light.setPosition(place);
    light.playOnce([line = levelUpText(risen)] { AlertMsg->showNews(line); });
}

}  // namespace korvalt
