/*
 * Fills a WindowList with the names by which windows can be opened, tying each name either to a
 * class or to a function that returns the dialog to show. A plain entry gives the class, with a
 * building id as a further argument where one class serves several buildings. An entry with a
 * function decides at the moment of opening, from the WindowTarget or from what the models say of
 * the player, and may answer with a message in place of the window. Either way a Dialog comes
 * back, so the one who opens by name always has something to hold and close.
 */
#include "app/Windows.h"

#include "game/academy/CollegeWindow.h"
#include "game/activity/ActDayChargeWindow.h"
#include "game/activity/ActGemRunWindow.h"
#include "game/activity/ActHalloweenWindow.h"
#include "game/activity/ActivitiesLotteryWindow.h"
#include "game/activity/ActivityChargeData.h"
#include "game/activity/ActivityLimitWarWindow.h"
#include "game/activity/ActivityRecruitGeneralWindow.h"
#include "game/activity/ActivityVipBuyWindow.h"
#include "game/activity/ChargeActivityWindow.h"
#include "game/activity/CollectBigFightWindow.h"
#include "game/activity/FindFortune.h"
#include "game/activity/GiveGeneral.h"
#include "game/activity/Groupon.h"
#include "game/activity/Guoqing.h"
#include "game/activity/KingGift.h"
#include "game/activity/MagicTreasureWindow.h"
#include "game/activity/MonthCard.h"
#include "game/activity/NewPlayerGrow.h"
#include "game/activity/NoticeWindow.h"
#include "game/activity/PumpkinPieces.h"
#include "game/activity/SaveHero.h"
#include "game/activity/WorldEquipWindow.h"
#include "game/activity/Yoyo.h"
#include "game/activity/midAutumnActivityWindow.h"
#include "game/army/CampWindow.h"
#include "game/army/ChurchWindow.h"
#include "game/army/SmithyWindow.h"
#include "game/challenge/BloodWarEntranceWindow.h"
#include "game/challenge/BloodWarWindow.h"
#include "game/challenge/CampaignWindow.h"
#include "game/challenge/FuBenWindow.h"
#include "game/challenge/PvpRankWindow.h"
#include "game/challenge/PvpWindow.h"
#include "game/chat/NChatWindow.h"
#include "game/city/CityInfoWindow.h"
#include "game/city/ResourceListWindow.h"
#include "game/city/TownWindow.h"
#include "game/city/WallWindow.h"
#include "game/equipment/EquipWindow.h"
#include "game/friend/FriendWindow.h"
#include "game/general/AlehouseWindow.h"
#include "game/login/SelectLanguageWindow.h"
#include "game/lord/JiaJiangWindow.h"
#include "game/lord/PlayerInfoWindow.h"
#include "game/lord/PropChangeName.h"
#include "game/mail/BattleReportWindow.h"
#include "game/mail/MailWindow.h"
#include "game/mail/ReportWindow.h"
#include "game/mail/SendMailWindow.h"
#include "game/mail/SingleMailwindow.h"
#include "game/march/OperationsInComeWindow.h"
#include "game/march/OperationsWindow.h"
#include "game/power/BattleCapacityWindow.h"
#include "game/rank/RankWindow.h"
#include "game/reward/LoginRewardWindow.h"
#include "game/settings/GameSettingWindow.h"
#include "game/settings/SettingWindow.h"
#include "game/shop/ChargeWindow.h"
#include "game/shop/ItemWindow.h"
#include "game/shop/VIPWindow.h"
#include "game/task/TaskWindow.h"
#include "game/union/UnionHelpWindow.h"
#include "game/union/UnionManager.h"
#include "game/world/CollectWindow.h"
#include "game/world/HelpDefenseWindow.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"

namespace korvalt {

// The names are plain strings that callers pass, so renaming a class doesn't change them, while
// changing a string here breaks whoever opens by it. WindowsTest builds the names of its cases and
// pictures from them as well, so each must be unique and keep to letters and digits.
void listWindows(WindowList& windows) {
    // Registers BuildingWindow under several names, which differ just in the id of the building
    // passed along. It holds the list by reference, which is fine because it is called in this
    // function only and is never stored.
    const auto building = [&](std::string_view name, Building usual) {
        windows.add<BuildingWindow>(name, idOf(usual));
    };
    windows.add<SelectLanguageWindow>("SelectLanguageWindow");
    windows.add<TownWindow>("TownWindow");
    windows.add<WallWindow>("WallWindow");
    building("MFactoryWindow", Building::MFactory);
    building("WarehouseWindow", Building::Depot);
    // Building::None, since no single building is the usual one for this name.
    building("ResourceWindow", Building::None);
    windows.add<ResourceListWindow>("ResourceListWindow");
    windows.add<CampWindow>("CampWindow", idOf(Building::Barrack));
    // The same class as for the first barrack; only the id tells the two entries apart, so each
    // must keep its own.
    windows.add<CampWindow>("Camp2Window", idOf(Building::Barrack2));
    windows.add<CollegeWindow>("CollegeWindow");
    windows.add<SmithyWindow>("SmithyWindow");
    windows.add<ChurchWindow>("ChurchWindow");
    windows.add<FuBenWindow>("FuBenWindow");
    windows.add<CampaignWindow>("CampaignWindow");
    windows.add<CityInfoWindow>("CityInfoWindow");
    windows.add<ItemWindow>("ItemWindow");
    windows.add<ChargeWindow>("ChargeWindow");
    windows.add<VIPWindow>("VIPWindow");
    windows.add<LoginRewardWindow>("LoginRewardWindow");
    windows.add<AlehouseWindow>("AlehouseWindow");
    windows.add<EquipWindow>("EquipWindow");
    // A function is needed because this window is built from an Equipment, not from the target
    // itself.
    windows.add("PumpkinPiece", [](const WindowTarget& target) -> Dialog& {
        // The piece may be missing, as when the target names none that the player has; then the
        // window gets an empty Equipment, because a dialog must be returned in any case. The
        // conditional makes a copy in both cases, so no pointer into EquipData is handed on.
        const Equipment* piece = EquipData->find(target.equipment);
        return open<PumpkinPiece>(piece ? *piece : Equipment());
    });
    windows.add<PlayerInfoWindow>("PlayerInfoWindow");
    windows.add<JiaJiangWindow>("JiaJiangWindow");
    windows.add<PropChangeName>("PropChangeName");
    windows.add<DetectReportWindow>("DetectReportWindow");
    windows.add<ResourceReportWindow>("ResourceReportWindow");
    windows.add<MailWindow>("MailWindow");
    windows.add<SingleMailwindow>("SingleMailwindow");
    windows.add<SendMailWindow>("SendMailWindow");
    windows.add<BattleReportWindow>("BattleReportWindow");
    windows.add<NChatWindow>("NChatWindow");
    windows.add<RankWindow>("RankWindow");
    windows.add<BattleCapacityWindow>("BattleCapacityWindow");
    // The function itself is the opener, so which dialog appears is settled there and not by a
    // type named here.
    windows.add("UnionManager", UnionManager::open);
    windows.add<PvpWindow>("PvpWindow");
    windows.add<PvpRankWindow>("PvpRankWindow");
    windows.add("UnionHelpWindow", [](const WindowTarget& target) -> Dialog& {
        // Asked at each opening and not while the list is filled, since a player can join or leave
        // an alliance in between. Without one the message is returned as the dialog, and
        // UnionHelpWindow isn't built at all.
        if (!UnionData->isMember()) return AlertMsg->showDialog("KV_UNION_HELP_BEGIN");
        return open<UnionHelpWindow>(target);
    });
    windows.add<CollectWindow>("CollectWindow");
    windows.add<HelpDefenseWindow>("HelpDefenseWindow");
    windows.add<OperationsWindow>("OperationsWindow");
    windows.add<OperationsInComeWindow>("OperationsInComeWindow");
    // The target is dropped, as enterTower() takes none and returns the dialog by itself.
    windows.add("bloodWarManager", [](const WindowTarget&) -> Dialog& { return enterTower(); });
    // This name and the next begin with a small letter, unlike their classes. ForgetsNoWindow
    // compares exactly, so such an entry doesn't count there as trying the class.
    windows.add<BloodWarEntranceWindow>("bloodWarEntranceWindow");
    windows.add<BloodWarWindow>("bloodWarWindow");
    windows.add<NoticeWindow>("NoticeWindow");
    windows.add<ActivityRecruitGeneralWindow>("ActivityRecruitGeneralWindow");
    windows.add<SaveHero>("SaveHero");
    windows.add<GiveGeneral>("GiveGeneral");
    windows.add<WorldEquipWindow>("WorldEquipWindow");
    windows.add<NewPlayerGrow>("NewPlayerGrow");
    windows.add<ActivityLimitWarWindow>("ActivityLimitWarWindow");
    windows.add<MonthCard>("MonthCard");
    windows.add<ActivityVipBuyWindow>("ActivityVipBuyWindow");
    windows.add<Groupon>("Groupon");
    windows.add<ActDayChargeWindow>("ActDayChargeWindow");
    windows.add<ActGemRunWindow>("ActGemRunWindow");
    windows.add("ChargeActivityWindow", [](const WindowTarget& target) -> Dialog& {
        // The same pattern as for UnionHelpWindow: the state is checked first, and a closed
        // activity gives a message instead of the window.
        if (!ActivityChargeData->isOpen()) return AlertMsg->showDialog("ERROR_16001");
        return open<ChargeActivityWindow>(target);
    });
    windows.add<KingGift>("KingGift");
    windows.add<Guoqing>("Guoqing");
    windows.add<midAutumnActivityWindow>("midAutumnActivityWindow");
    windows.add<ActHalloweenWindow>("ActHalloweenWindow");
    windows.add<Yoyo>("Yoyo");
    windows.add<FindFortune>("FindFortune");
    windows.add<MagicTreasureWindow>("MagicTreasureWindow");
    windows.add<ActivitiesLotteryWindow>("ActivitiesLotteryWindow");
    windows.add<CollectBigFightWindow>("CollectBigFightWindow");
    windows.add<TaskWindow>("TaskWindow");
    windows.add<SettingWindow>("SettingWindow");
    windows.add<GameSettingWindow>("GameSettingWindow");
    windows.add<FriendWindow>("FriendWindow");
}

}  // namespace korvalt
