#include "game/Modules.h"

#include "game/Announcer.h"
#include "game/KorvaltController.h"
#include "game/activity/ActHalloweenData.h"
#include "game/activity/ActivitiesManager.h"
#include "game/challenge/CampaignData.h"
#include "game/challenge/PvpData.h"
#include "game/city/CityResource.h"
#include "game/city/CityScene.h"
#include "game/friend/FriendData.h"
#include "game/guide/newHandWindow.h"
#include "game/login/LoginFlow.h"
#include "game/main/LeftColumn.h"
#include "game/main/MainScreen.h"
#include "game/main/Notices.h"
#include "game/power/PowerCard.h"
#include "game/rank/RankData.h"
#include "game/shop/Purchases.h"
#include "game/task/TaskData.h"
#include "game/world/CityWorld.h"

namespace korvalt {

void makeGameModules(Modules& modules) {
    modules.make<LoginFlow>(Login);
    modules.make(KorvaltController);
    modules.make(PvpData);
    modules.make(Announcer);
    modules.make(Notices);
    modules.make(CampaignData);
    modules.make(RankData);
    modules.make(FriendData);
    modules.make(PowerCard);
    modules.make(Purchases);
    modules.make(ActivitiesManager);
    modules.make(ActHalloweenData);
    modules.make(TaskData);
    modules.make(UILeftLayer);
    auto& ui = modules.make(Ui);
    ui.addScene<CityScene>(SceneKind::City);
    ui.addScene<CityResource>(SceneKind::Resource);
    ui.addScene<CityWorld>(SceneKind::World);
    modules.make(newHandWindow);
}

}  // namespace korvalt
