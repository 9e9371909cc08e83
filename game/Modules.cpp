/*
 * Makes the modules of the game in a fixed order and hands them to the given Modules. Most are
 * named here one by one, but the activity models and the listeners come from lists that features
 * add to themselves, so a new one needs no line here.
 */
#include "game/Modules.h"

#include "game/Announcer.h"
#include "game/KorvaltController.h"
#include "game/Listener.h"
#include "game/activity/ActivitiesManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/Purchases.h"
#include "game/activity/TimedActivity.h"
#include "game/challenge/CampaignData.h"
#include "game/challenge/PvpData.h"
#include "game/city/CityResource.h"
#include "game/city/CityScene.h"
#include "game/city/WallData.h"
#include "game/friend/FriendData.h"
#include "game/guide/newHandWindow.h"
#include "game/login/LoginFlow.h"
#include "game/main/LeftColumn.h"
#include "game/main/MainScreen.h"
#include "game/main/Notices.h"
#include "game/power/PowerCard.h"
#include "game/rank/RankData.h"
#include "game/settings/PushOptionData.h"
#include "game/task/TaskData.h"
#include "game/world/CityWorld.h"

namespace korvalt {
namespace {

struct Listeners : Watcher {
    Listeners() {
        // Each entry is a plain function that subscribes when called. This object holds the
        // result, so the subscriptions last as long as it does.
        for (const auto& listen : Listener::all()) hold(listen());
    }
};

}  // namespace

void makeGameModules(Modules& modules) {
    modules.make(ActivityData);
    for (const auto& make : ActivityModels::all()) make(modules);
    modules.make(WallData);
    modules.make(PushOptionData);
    modules.make<LoginFlow>(Login);
    modules.make(KorvaltController);
    modules.make(PvpData);
    modules.make<Announcements>();
    modules.make<RollingNotices>();
    modules.make(CampaignData);
    modules.make(RankData);
    modules.make(FriendData);
    modules.make(PowerCard);
    modules.make<PurchaseNews>();
    modules.make(ActivitiesManager);
    modules.make(TaskData);
    modules.make(UILeftLayer);
    // make() returns the new object, so the scenes are added before the modules that follow are
    // made.
    auto& ui = modules.make(Ui);
    ui.addScene<CityScene>(SceneKind::City);
    ui.addScene<CityResource>(SceneKind::Resource);
    ui.addScene<CityWorld>(SceneKind::World);
    modules.make(newHandWindow);
    // Last, so that the listeners subscribe when the modules above exist.
    modules.make<Listeners>();
}

}  // namespace korvalt
