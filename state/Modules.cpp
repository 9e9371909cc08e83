#include "state/Modules.h"

#include "state/ActDayChargeData.h"
#include "state/ActGemRunData.h"
#include "state/ActivitiesLotteryData.h"
#include "state/ActivityChargeData.h"
#include "state/ActivityData.h"
#include "state/ActivityLimitWarData.h"
#include "state/ActivityRecruitGeneralData.h"
#include "state/ActivityVipBuyData.h"
#include "state/BattleData.h"
#include "state/BuffData.h"
#include "state/ChargeData.h"
#include "state/ChatModel.h"
#include "state/CityData.h"
#include "state/CollectBigFightModel.h"
#include "state/CollectData.h"
#include "state/DailyData.h"
#include "state/EquipData.h"
#include "state/FindFortuneModel.h"
#include "state/FirstGeneralData.h"
#include "state/GeneralData.h"
#include "state/GrouponModel.h"
#include "state/Guoqingmodel.h"
#include "state/KingGiftModel.h"
#include "state/MagicTreasureModel.h"
#include "state/MailData.h"
#include "state/MonthCardModel.h"
#include "state/NewPlayerGrowModel.h"
#include "state/PlayerAnswers.h"
#include "state/PushOptionData.h"
#include "state/ResourceData.h"
#include "state/RoleSkillData.h"
#include "state/SaveHeroModel.h"
#include "state/SoilderData.h"
#include "state/StarMapData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "state/WallData.h"
#include "state/WorldData.h"
#include "state/YoyoModel.h"
#include "state/bloodWarData.h"
#include "state/midAutumnActivityData.h"

namespace korvalt {

void makeStateModules(Modules& modules) {
    modules.make(ActivityData);
    modules.make(UserData);
    modules.make(ResourceData);
    modules.make(CityData);
    modules.make(TechnologyData);
    modules.make(UnionData);
    modules.make(UnionHelpData);
    modules.make(RoleSkillData);
    modules.make(StarMapData);
    modules.make(SoilderData);
    modules.make(EquipData);
    modules.make(BattleData);
    modules.make(WorldData);
    modules.make(CollectData);
    modules.make(GeneralData);
    modules.make(WallData);
    modules.make(BuffData);
    modules.make(StorageData);
    modules.make(VipData);
    modules.make(ChargeData);
    modules.make(DailyData);
    modules.make(bloodWarData);
    modules.make(PushOptionData);
    modules.make(MailData);
    modules.make(ChatModel);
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
    modules.make<PlayerAnswers>(Player);
}

}  // namespace korvalt
