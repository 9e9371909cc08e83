/*
 * Registers, by name, functions that each open one window with made-up, empty or sample data.
 * addOtherWindows() only fills the list; a window comes into being when its function is called,
 * and that is also when the tables and models are read. So these must be ready by then, but not
 * yet at registration. allWindows() runs the same registration on a list of its own and returns
 * just the names, so both always agree.
 */
#include "app/testing/OtherWindows.h"

#include "base/Config.h"
#include "base/DBCManager.h"
#include "game/activity/GenerousWeek/ChargeActivityWindow.h"
#include "game/activity/MagicBoxes/MagicTreasureWindow.h"
#include "game/activity/PumpkinNight/PumpkinPieces.h"
#include "game/activity/RankRewards.h"
#include "game/army/Soldiers.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/SceneBattleRandom.h"
#include "game/battle/testing/TestBattle.h"
#include "game/building/BuildingInfoWindow.h"
#include "game/challenge/BattleReport.h"
#include "game/challenge/BloodWarEndWindow.h"
#include "game/challenge/BloodWarSecondaryWindow.h"
#include "game/challenge/RankInfoWindow.h"
#include "game/challenge/RewardWindow.h"
#include "game/challenge/Story.h"
#include "game/challenge/TowerPrizes.h"
#include "game/chat/ChatAlertWindow.h"
#include "game/equipment/EquipInfoWindow.h"
#include "game/general/ExchangePanel.h"
#include "game/general/GoodsSelectWindow.h"
#include "game/general/ObtainGeneralPanel.h"
#include "game/login/ChangeAccountWindow.h"
#include "game/login/CreateRoleWindow.h"
#include "game/login/LoginScreen.h"
#include "game/login/RegisterWindow.h"
#include "game/login/ServerListWindow.h"
#include "game/lord/NextStep.h"
#include "game/lord/PrestigeUpgradePanel.h"
#include "game/mail/BattleReportWindow.h"
#include "game/mail/SingleMailwindow.h"
#include "game/march/Army2War.h"
#include "game/march/DispatchGeneralWindow.h"
#include "game/march/UnionSoilderWindow.h"
#include "game/march/WarInfoWindow.h"
#include "game/power/PowerCard.h"
#include "game/rank/RankGeneralInfoWindow.h"
#include "game/reward/MorrowReward.h"
#include "game/reward/NewhandGift.h"
#include "game/reward/OpenedChest.h"
#include "game/reward/PrizeList.h"
#include "game/reward/TaskCompleteWindow.h"
#include "game/shop/VIPUpgradePanel.h"
#include "game/star/StarDialog.h"
#include "game/task/TaskDetail.h"
#include "game/union/ContributeWindow.h"
#include "game/union/UnionDetail.h"
#include "game/union/UnionJoinAfter.h"
#include "game/union/UnionJoinBefore.h"
#include "game/union/UnionMemberDialog.h"
#include "game/world/CityPopup.h"
#include "game/world/QGAlert.h"
#include "game/world/worldBoss.h"

namespace korvalt {

// The names are labels and needn't be those of the classes: SentLetter opens a SingleMailwindow,
// and GenerousWeek a ChargeActivityWindow. The functions ignore the argument they are given.
void addOtherWindows(WindowList& windows) {
    // Takes any arguments and does nothing, so it fits callbacks of different kinds. The functions
    // below capture it by value, because they outlive this call; a reference to it would dangle.
    const auto ignore = [](const auto&...) {};
    // The ids of rows here and below are fixed, so a change to the tables that drops one of them
    // affects these windows.
    windows.add("BuildingInfoWindow",
                [](auto&) -> Dialog& { return open<BuildingInfoWindow>(DBCManager->get("Castle", 1)); });
    windows.add("SoldierDetail",
                [](auto&) -> Dialog& { return open<SoldierDetail>(DBCManager->get("Soilder", 10001)); });
    windows.add("Story",
                [](auto&) -> Dialog& { return open<Story>(Story::lines(1100, StoryPart::Opening)); });
    // The rewards of chapter 1100 serve three windows, this one and the next two. If that chapter
    // changes, all three show something else.
    windows.add("TaskCompleteWindow", [=](auto&) -> Dialog& {
        return open<TaskCompleteWindow>(rewardsOf(DBCManager->get("Chapter", 1100)), ignore);
    });
    windows.add("PrizeList", [](auto&) -> Dialog& {
        return open<PrizeList>("", rewardsOf(DBCManager->get("Chapter", 1100)));
    });
    windows.add("OpenedChest", [](auto&) -> Dialog& {
        return open<OpenedChest>(rewardsOf(DBCManager->get("Chapter", 1100)));
    });
    windows.add("worldBoss", [](auto&) -> Dialog& { return open<worldBoss>(); });
    // The second recipe, so there have to be at least two. Three windows use it, and it's the only
    // game data that is read during registration.
    const GameDataHalloween::Recipe& helmet = GameDataHalloween::recipes[1];
    windows.add("PumpkinHint", [=](auto&) -> Dialog& { return open<PumpkinHint>(helmet); });
    windows.add("PumpkinMade", [=](auto&) -> Dialog& { return open<PumpkinMade>(helmet); });
    // The piece takes its kind from the recipe, so it belongs to the same helmet as the two
    // windows above. It is marked as not active.
    windows.add("PumpkinPiece", [=](auto&) -> Dialog& {
        return open<PumpkinPiece>(Equipment{.id = 1, .kind = helmet.equipment, .active = false});
    });
    windows.add("HelmetShines", [](auto&) -> Dialog& { return open<HelmetShines>(1); });
    windows.add("ExRewardWindow", [](auto&) -> Dialog& { return open<ExRewardWindow>(); });
    // A single rank with one reward of 100 gems, the shortest list that still has a row.
    windows.add("RankRewards", [](auto&) -> Dialog& {
        return open<RankRewards>(std::vector<RankReward>{{"1", {RewardType::Gem, "", 100}}}, "");
    });
    // showNewcomersGift() opens its window itself and hands nothing back here, so the window is
    // fetched from the top of the DialogManager. The function must therefore leave its own window
    // on top.
    windows.add("NewhandGift", [](auto&) -> Dialog& {
        showNewcomersGift();
        return *DialogManager->topDialog();
    });
    windows.add("MorrowReward", [](auto&) -> Dialog& { return open<MorrowReward>(false); });
    windows.add("VIPUpgradePanel", [](auto&) -> Dialog& { return open<VIPUpgradePanel>(7); });
    windows.add("ExchangePanel", [](auto&) -> Dialog& { return open<ExchangePanel>(); });
    // This general is made on the spot and not taken from GeneralData, so the player needn't own
    // him. Members that aren't named keep their defaults. The next window gets the same one.
    windows.add("ObtainGeneralPanel", [](auto&) -> Dialog& {
        return open<ObtainGeneralPanel>(General{.typeId = 20001, .nameId = 20001});
    });
    windows.add("GoodsSelectWindow", [](auto&) -> Dialog& {
        return open<GoodsSelectWindow>(General{.typeId = 20001, .nameId = 20001});
    });
    windows.add("EquipInfoWindow",
                [](auto&) -> Dialog& { return open<EquipInfoWindow>(Equipment{.id = 1, .kind = 10001}); });
    windows.add("PrestigeUpgradePanel", [](auto&) -> Dialog& { return open<PrestigeUpgradePanel>(46); });
    windows.add("TitleDetail", [](auto&) -> Dialog& { return open<TitleDetail>(); });
    windows.add("SkillDetail", [](auto&) -> Dialog& { return open<SkillDetail>(3); });
    windows.add("StarDialog", [](auto&) -> Dialog& { return open<StarDialog>(10001); });
    windows.add("StarShines", [](auto&) -> Dialog& { return open<StarShines>(); });
    // A target with nothing but defaults; no particular enemy is chosen.
    windows.add("Army2War", [](auto&) -> Dialog& { return open<Army2War>(WarTarget()); });
    windows.add("DispatchGeneralWindow",
                [=](auto&) -> Dialog& { return open<DispatchGeneralWindow>(0, true, ignore); });
    windows.add("UnionSoilderWindow", [=](auto&) -> Dialog& { return open<UnionSoilderWindow>(ignore); });
    // A letter that exists only here, with all that is shown of it given by hand, so no mail has
    // to be sent first.
    windows.add("SentLetter", [](auto&) -> Dialog& {
        return open<SingleMailwindow>(SentMail{.id = 1, .uid = "7", .name = "Ann", .title = "Peace?"});
    });
    // An empty message: its getters return defaults, such as empty texts and zeros. The window has
    // to cope with a user of whom nothing is known. The same goes for UnionDetail below.
    windows.add("ChatAlertWindow",
                [](auto&) -> Dialog& { return open<ChatAlertWindow>(pb::SseLoadUserInfo()); });
    windows.add("UnionJoinBefore", [](auto&) -> Dialog& { return open<UnionJoinBefore>(); });
    windows.add("UnionJoinAfter", [](auto&) -> Dialog& { return open<UnionJoinAfter>(); });
    windows.add("UnionDetail", [](auto&) -> Dialog& { return open<UnionDetail>(pb::SseUnionDetail()); });
    windows.add("UnionMemberDialog",
                [](auto&) -> Dialog& { return open<UnionMemberDialog>(UnionModel::Member()); });
    windows.add("ContributeWindow", [](auto&) -> Dialog& {
        return open<ContributeWindow>(pb::SceUnionContribute::Food, UnionModel::hall);
    });
    windows.add("BloodWarSecondaryWindow", [](auto&) -> Dialog& { return open<BloodWarSecondaryWindow>(); });
    windows.add("BloodWarEndWindow", [=](auto&) -> Dialog& { return open<BloodWarEndWindow>(ignore); });
    windows.add("FloorWon", [](auto&) -> Dialog& { return open<FloorWon>(); });
    // No title and no prizes, which tries the window with an empty list.
    windows.add("TowerPrizes", [](auto&) -> Dialog& { return open<TowerPrizes>("", std::vector<Reward>()); });
    windows.add("RankGeneralInfoWindow",
                [](auto&) -> Dialog& { return open<RankGeneralInfoWindow>(RankEntry()); });
    windows.add("GenerousWeek", [](auto&) -> Dialog& { return open<ChargeActivityWindow>(); });
    // The name is given by hand and not derived from the row, so the two must be kept in step if
    // the id is changed.
    windows.add("TaskDetail", [](auto&) -> Dialog& {
        return open<TaskDetail>(
            TaskDetail::About{.name = "Castle level 9", .task = DBCManager->get("GrowMission", 201008)});
    });
    windows.add("WarInfoWindow", [](auto&) -> Dialog& { return open<WarInfoWindow>(IncomingMarch()); });
    // The TestBattle is a temporary that lives until the return statement ends, long enough for
    // the window to be built. A window that needs the record later must hold its own copy. This is
    // also true of the next two.
    windows.add("SceneBattle",
                [](auto&) -> Dialog& { return open<SceneBattle>(TestBattle().record, BattleOccasion()); });
    windows.add("SceneBattleRandom",
                [](auto&) -> Dialog& { return open<SceneBattleRandom>(TestBattle().record); });
    windows.add("BattleAccountWindow",
                [](auto&) -> Dialog& { return open<BattleAccountWindow>(ToldBattle(TestBattle().record)); });
    windows.add("RankInfoWindow", [](auto&) -> Dialog& { return open<RankInfoWindow>("1"); });
    windows.add("RewardWindow", [](auto&) -> Dialog& { return open<RewardWindow>(); });
    windows.add("BattleReport", [](auto&) -> Dialog& { return open<BattleReport>(); });
    // The card is asked for when the window is opened, so PowerCard must be there at that moment.
    windows.add("BattleCapacityShare",
                [](auto&) -> Dialog& { return open<BattleCapacityShare>(PowerCard->card()); });
    windows.add("QGAlert", [=](auto&) -> Dialog& { return open<QGAlert>(ignore); });
    windows.add("TilePopup", [](auto&) -> Dialog& { return open<TilePopup>("sec_qiancheng", Tile{3, 4}); });
    windows.add("EmptyTilePopup", [](auto&) -> Dialog& { return open<EmptyTilePopup>(Tile{3, 4}); });
    // A land object without any values, so it has neither owner nor place of its own. The popup
    // for resource points gets the same.
    windows.add("CityPopup", [](auto&) -> Dialog& { return open<CityPopup>(LandObject()); });
    windows.add("ResourcePointPopup",
                [](auto&) -> Dialog& { return open<ResourcePointPopup>(LandObject()); });
    // Builds a mail around the sample battle. The mutable calls create the nested messages on the
    // way, so nothing has to be set up before. The player's own uid is passed along with the
    // report.
    windows.add("SharedReport", [](auto&) -> Dialog& {
        pb::PB_Mail report;
        *report.mutable_battlereport()->mutable_battle() = TestBattle().record;
        return open<BattleReportWindow>(report, Config->uid());
    });
    windows.add("LoginScreen", [](auto&) -> Dialog& { return open<LoginScreen>(true); });
    windows.add("ServerListWindow", [=](auto&) -> Dialog& { return open<ServerListWindow>(1, ignore); });
    windows.add("CreateRoleWindow", [=](auto&) -> Dialog& { return open<CreateRoleWindow>(ignore); });
    windows.add("ChangeAccountWindow", [=](auto&) -> Dialog& { return open<ChangeAccountWindow>(ignore); });
    // Registers a new identity, with an empty text and a callback that does nothing, so finishing
    // the window has no effect through it.
    windows.add("RegisterWindow", [=](auto&) -> Dialog& {
        return open<RegisterWindow>(LoginScreens::Bind::NewIdentity, "", ignore);
    });
}

// The functions are never called here, so no window opens and no table is read through them. The
// names are copied, since the list ends with this call. A window added above appears here without
// further work.
std::vector<std::string> allWindows() {
    WindowList windows;
    addOtherWindows(windows);
    std::vector<std::string> names;
    for (const auto& [name, make] : windows.all()) names.push_back(name);
    return names;
}

}  // namespace korvalt
