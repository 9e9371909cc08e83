#include "game/Modules.h"

#include "game/Announcer.h"
#include "game/KorvaltController.h"
#include "game/Listener.h"
#include "game/activity/ActDayChargeData.h"
#include "game/activity/ActGemRunData.h"
#include "game/activity/ActHalloweenData.h"
#include "game/activity/ActivitiesLotteryData.h"
#include "game/activity/ActivitiesManager.h"
#include "game/activity/ActivityChargeData.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityLimitWarData.h"
#include "game/activity/ActivityRecruitGeneralData.h"
#include "game/activity/ActivityVipBuyData.h"
#include "game/activity/CollectBigFightModel.h"
#include "game/activity/FindFortuneModel.h"
#include "game/activity/FirstGeneralData.h"
#include "game/activity/GrouponModel.h"
#include "game/activity/Guoqingmodel.h"
#include "game/activity/KingGiftModel.h"
#include "game/activity/MagicTreasureModel.h"
#include "game/activity/MonthCardModel.h"
#include "game/activity/NewPlayerGrowModel.h"
#include "game/activity/Purchases.h"
#include "game/activity/SaveHeroModel.h"
#include "game/activity/YoyoModel.h"
#include "game/activity/midAutumnActivityData.h"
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
        for (const auto& listen : Listener::all()) hold(listen());
    }
};

}  // namespace

void makeGameModules(Modules& modules) {
    modules.make(ActivityData);
    modules.make(WallData);
    modules.make(PushOptionData);
    modules.make(ActivityRecruitGeneralData);
    modules.make(SaveHeroModel);
    modules.make(FirstGeneralData);
    modules.make(NewPlayerGrowModel);
    modules.make(ActivityLimitWarData);
    modules.make(MonthCardModel);
    modules.make(ActivityVipBuyData);
    modules.make(GrouponModel);
    modules.make(ActDayChargeData);
    modules.make(ActGemRunData);
    modules.make(ActivityChargeData);
    modules.make(KingGiftModel);
    modules.make(Guoqingmodel);
    modules.make(midAutumnActivityData);
    modules.make(YoyoModel);
    modules.make(FindFortuneModel);
    modules.make(MagicTreasureModel);
    modules.make(ActivitiesLotteryData);
    modules.make(CollectBigFightModel);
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
    modules.make(ActHalloweenData);
    modules.make(TaskData);
    modules.make(UILeftLayer);
    auto& ui = modules.make(Ui);
    ui.addScene<CityScene>(SceneKind::City);
    ui.addScene<CityResource>(SceneKind::Resource);
    ui.addScene<CityWorld>(SceneKind::World);
    modules.make(newHandWindow);
    modules.make<Listeners>();
}

}  // namespace korvalt
