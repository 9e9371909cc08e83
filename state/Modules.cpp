/*
 * Registers the models of the player's state in one `Modules`, a call for each. Nearly all calls
 * pass the global handle through which other code reaches the model, as `ResourceData->value()`
 * does; `DayWatch` is made by its type alone. Models such as `ResourceModel` and `SkillModel`
 * subscribe to `Transport` in their constructors, so it must be ready before this function runs.
 */
#include "state/Modules.h"

#include "state/BattleData.h"
#include "state/BuffData.h"
#include "state/ChargeData.h"
#include "state/ChatModel.h"
#include "state/CityData.h"
#include "state/CollectData.h"
#include "state/DailyData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/MailData.h"
#include "state/Midnight.h"
#include "state/PlayerAnswers.h"
#include "state/ResourceData.h"
#include "state/RoleSkillData.h"
#include "state/SoilderData.h"
#include "state/StarMapData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "state/WorldData.h"
#include "state/bloodWarData.h"

namespace korvalt {

void makeStateModules(Modules& modules) {
    modules.make(UserData);
    modules.make<DayWatch>();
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
    modules.make(BuffData);
    modules.make(StorageData);
    modules.make(VipData);
    modules.make(ChargeData);
    modules.make(DailyData);
    modules.make(bloodWarData);
    modules.make(MailData);
    modules.make(ChatModel);
    // The class is named because `PlayerAnswers` implements the interface `PlayerState` of the ui.
    // It keeps no state and reads the models above only when asked.
    modules.make<PlayerAnswers>(Player);
}

}  // namespace korvalt
