// Opens every window of the list, and does to it what players, the server and bad luck do.
#include "app/Windows.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <regex>

#include "app/Modules.h"
#include "base/DBCManager.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Pilot.h"
#include "game/activity/ChargeActivityWindow.h"
#include "game/activity/MagicTreasureWindow.h"
#include "game/activity/PumpkinPieces.h"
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
#include "game/power/BattleCapacityShare.h"
#include "game/rank/RankGeneralInfoWindow.h"
#include "game/reward/MorrowReward.h"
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
#include "host/Files.h"
#include "host/Settings.h"
#include "host/testing/TestFolders.h"
#include "net/PlatformManager.h"
#include "net/ServerData.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "server/testing/Client.h"
#include "server/testing/LocalServer.h"
#include "server/testing/Riches.h"
#include "state/CityData.h"

namespace korvalt {
namespace {

struct Screen {
    const char* name;
    int height;
    void (*change)(server::Player&);  // of a new player
};
constexpr Screen screens[] = {{"Short", 853, [](server::Player&) {}}, {"Tall", 1422, server::enrich}};

// Those that nobody opens by name, with what they are given.
void addOthers(WindowList& windows) {
    const auto ignore = [](const auto&...) {};
    windows.add("BuildingInfoWindow",
                [](auto&) -> Dialog& { return open<BuildingInfoWindow>(DBCManager->get("Castle", 1)); });
    windows.add("SoldierDetail",
                [](auto&) -> Dialog& { return open<SoldierDetail>(DBCManager->get("Soilder", 10001)); });
    windows.add("Story",
                [](auto&) -> Dialog& { return open<Story>(Story::lines(1100, StoryPart::Opening)); });
    windows.add("TaskCompleteWindow", [=](auto&) -> Dialog& {
        return open<TaskCompleteWindow>(rewardsOf(DBCManager->get("Chapter", 1100)), ignore);
    });
    windows.add("PrizeList", [](auto&) -> Dialog& {
        return open<PrizeList>("", rewardsOf(DBCManager->get("Chapter", 1100)));
    });
    windows.add("OpenedChest", [](auto&) -> Dialog& {
        return open<OpenedChest>(rewardsOf(DBCManager->get("Chapter", 1100)));
    });
    windows.add("MagicBoxPrize", [=](auto&) -> Dialog& {
        return open<MagicBoxPrize>(pb::SseActivityVipMagicBoxBuy(), ignore);
    });
    windows.add("worldBoss", [](auto&) -> Dialog& { return open<worldBoss>(); });
    const GameDataHalloween::Recipe& helmet = GameDataHalloween::recipes[1];
    windows.add("PumpkinHint", [=](auto&) -> Dialog& { return open<PumpkinHint>(helmet); });
    windows.add("PumpkinMade", [=](auto&) -> Dialog& { return open<PumpkinMade>(helmet); });
    windows.add("PumpkinPiece", [=](auto&) -> Dialog& {
        return open<PumpkinPiece>(Equipment{.id = 1, .kind = helmet.equipment, .active = false});
    });
    windows.add("HelmetShines", [](auto&) -> Dialog& { return open<HelmetShines>(1); });
    windows.add("ExRewardWindow", [](auto&) -> Dialog& { return open<ExRewardWindow>(); });
    windows.add("RankRewards", [](auto&) -> Dialog& {
        return open<RankRewards>(std::vector<RankReward>{{"1", {RewardType::Gem, "", 100}}}, "");
    });
    windows.add("MorrowReward", [](auto&) -> Dialog& { return open<MorrowReward>(false); });
    windows.add("VIPUpgradePanel", [](auto&) -> Dialog& { return open<VIPUpgradePanel>(7); });
    windows.add("ExchangePanel", [](auto&) -> Dialog& { return open<ExchangePanel>(); });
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
    windows.add("Army2War", [](auto&) -> Dialog& { return open<Army2War>(); });
    windows.add("DispatchGeneralWindow",
                [=](auto&) -> Dialog& { return open<DispatchGeneralWindow>(0, true, ignore); });
    windows.add("UnionSoilderWindow", [=](auto&) -> Dialog& { return open<UnionSoilderWindow>(ignore); });
    windows.add("SentLetter", [](auto&) -> Dialog& {
        return open<SingleMailwindow>(SentMail{.id = 1, .uid = "7", .name = "Ann", .title = "Peace?"});
    });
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
    windows.add("bloodWarSecondaryWindow", [](auto&) -> Dialog& { return open<BloodWarSecondaryWindow>(); });
    windows.add("bloodWarEndWindow", [=](auto&) -> Dialog& { return open<BloodWarEndWindow>(ignore); });
    windows.add("FloorWon", [](auto&) -> Dialog& { return open<FloorWon>(); });
    windows.add("TowerPrizes", [](auto&) -> Dialog& { return open<TowerPrizes>("", std::vector<Reward>()); });
    windows.add("RankGeneralInfoWindow",
                [](auto&) -> Dialog& { return open<RankGeneralInfoWindow>(RankEntry()); });
    windows.add("GenerousWeek", [](auto&) -> Dialog& { return open<ChargeActivityWindow>(); });
    windows.add("TaskDetail", [](auto&) -> Dialog& {
        return open<TaskDetail>(
            TaskDetail::About{.name = "Castle level 9", .task = DBCManager->get("GrowMission", 201008)});
    });
    windows.add("WarInfoWindow", [](auto&) -> Dialog& { return open<WarInfoWindow>(IncomingMarch()); });
    windows.add("SceneBattle",
                [](auto&) -> Dialog& { return open<SceneBattle>(TestBattle().record, BattleOccasion()); });
    windows.add("SceneBattleRandom",
                [](auto&) -> Dialog& { return open<SceneBattleRandom>(TestBattle().record); });
    windows.add("BattleAccountWindow",
                [](auto&) -> Dialog& { return open<BattleAccountWindow>(ToldBattle(TestBattle().record)); });
    windows.add("RankInfoWindow", [](auto&) -> Dialog& { return open<RankInfoWindow>("1"); });
    windows.add("RewardWindow", [](auto&) -> Dialog& { return open<RewardWindow>(); });
    windows.add("BattleReport", [](auto&) -> Dialog& { return open<BattleReport>(); });
    windows.add("BattleCapacityShare",
                [](auto&) -> Dialog& { return open<BattleCapacityShare>(PowerCard->card()); });
    windows.add("QGAlert", [=](auto&) -> Dialog& { return open<QGAlert>(ignore); });
    windows.add("TilePopup", [](auto&) -> Dialog& { return open<TilePopup>("sec_qiancheng", Tile{3, 4}); });
    windows.add("EmptyTilePopup", [](auto&) -> Dialog& { return open<EmptyTilePopup>(Tile{3, 4}); });
    windows.add("CityPopup", [](auto&) -> Dialog& { return open<CityPopup>(LandObject()); });
    windows.add("ResourcePointPopup",
                [](auto&) -> Dialog& { return open<ResourcePointPopup>(LandObject()); });
    windows.add("SharedReport", [](auto&) -> Dialog& {
        pb::PB_Mail report;
        *report.mutable_battlereport()->mutable_battle() = TestBattle().record;
        return open<BattleReportWindow>(report, Config->uid());
    });
    windows.add("LoginScreen", [](auto&) -> Dialog& { return open<LoginScreen>(true); });
    windows.add("ServerListWindow", [=](auto&) -> Dialog& { return open<ServerListWindow>(1, ignore); });
    windows.add("CreateRoleWindow", [=](auto&) -> Dialog& { return open<CreateRoleWindow>(ignore); });
    windows.add("ChangeAccountWindow", [=](auto&) -> Dialog& { return open<ChangeAccountWindow>(ignore); });
    windows.add("RegisterWindow", [=](auto&) -> Dialog& {
        return open<RegisterWindow>(LoginScreens::Bind::NewIdentity, "", ignore);
    });
}

std::vector<std::string> names() {
    WindowList windows;
    listWindows(windows);
    addOthers(windows);
    std::vector<std::string> names;
    for (const auto& [name, make] : windows.all()) names.push_back(name);
    return names;
}

TEST(WindowListTest, ForgetsNoWindow) {
    const auto read = [](const std::filesystem::path& file) {
        return host::readFile(absolute(file)).value();
    };
    const std::string known = read("app/Windows.cpp") + read("app/WindowsTest.cpp");
    const std::regex declaration("\\nclass (\\w+)( final)? : public (BaseWindow|Dialog)\\b");
    std::string headers;
    for (const auto& file : std::filesystem::recursive_directory_iterator("game"))
        if (file.path().extension() == ".h") headers += read(file.path());
    for (std::sregex_iterator found(headers.begin(), headers.end(), declaration), end; found != end;
         ++found) {
        const std::string name = found->str(1);
        const bool isBase = headers.find(" : public " + name + " {") != std::string::npos;
        EXPECT_TRUE(isBase || known.find("<" + name + ">") != std::string::npos)
            << name
            << " isn't tried: list it in app/Windows.cpp, or above if it can't be opened by its name alone.";
    }
}

// A player who has just come in, and a server that can be made to tell everything again.
class WindowsTest : public testing::TestWithParam<std::tuple<Screen, std::string>> {
protected:
    static void TearDownTestSuite() { stage.reset(); }

    WindowsTest() {
        makeModules(modules, {.socket = [this](const std::string& address, SocketEvents events) {
                        receive = events.received;
                        events.received = [this](std::string_view frame) {
                            frames.emplace_back(frame);
                            receive(frame);
                        };
                        return webSocket(address, std::move(events));
                    }});
        addOthers(*Windows);
        host::setDebugFlag(false);
        host::settings().loginUrl = server.address();
        DBCManager->loadAll();
        PlatformManager->init("");
        ServerData->setServerList(PlatformManager->currentPlatform().getServerList());
        server::Client login(server.address());
        login.logIn("Ann");
        Transport->Connect("127.0.0.1", server.port(), login.authentication);
        server->change("Ann", screen.change);
        const int castle = server->player("Ann").city().construction(0).level();
        EXPECT_TRUE(pilot.until([=] { return CityData->level(Building::Castle) == castle; }));
    }

    // So that every model tells its listeners anew; with the authentication it is another login.
    void tellAgain(bool login = false) {
        const auto authentication = static_cast<char>(idOf<pb::SseAuthState>() & 0xff);
        for (const std::string& frame : std::vector(frames))
            if (login || frame[1] != authentication) receive(frame);
    }
    // The server may answer meanwhile.
    void wait(float seconds) {
        (void)pilot.until([] { return false; }, seconds);
    }
    engine::Handle<Dialog> open() {
        DialogManager->closeAllAndKillQueue(true);
        wait(0.5f);
        return openWindow(name);
    }

    // What a finger can press now.
    static std::vector<engine::Vec2> buttons(const engine::Node& around) {
        std::vector<engine::Vec2> places;
        const engine::Size screen = engine::stage().size();
        each(around, [&](const engine::Node& node) {
            const auto* widget = dynamic_cast<const Widget*>(&node);
            const engine::Rect frame = node.screenFrame();
            const engine::Vec2 middle{frame.x + frame.width / 2, frame.y + frame.height / 2};
            if (widget && widget->pressable() &&
                engine::Rect{0, 0, screen.width, screen.height}.contains(middle))
                places.push_back(middle);
        });
        return places;
    }
    static void each(const engine::Node& node, const std::function<void(const engine::Node&)>& visit) {
        if (!node.visible()) return;
        visit(node);
        for (const auto& child : node.children()) each(*child, visit);
    }

    // Stays from one window to the next with the pictures that it has loaded.
    static engine::Stage& stageOf(const Screen& screen) {
        if (!stage || stage->height() != static_cast<float>(screen.height)) {
            stage.reset();
            stage = std::make_unique<engine::Stage>(
                engine::StageSettings{.width = 640, .height = screen.height, .headless = true});
        }
        return *stage;
    }
    static inline std::unique_ptr<engine::Stage> stage;

    const Screen& screen = std::get<0>(GetParam());
    const std::string& name = std::get<1>(GetParam());
    host::TestFolders folders{"build/assets"};
    engine::Stage& device = stageOf(screen);  // where the pilot plays
    engine::Pilot pilot;
    server::LocalServer server;
    std::vector<std::string> frames;
    std::function<void(std::string_view)> receive;
    Modules modules;
};

// Between a text and the nearer edge of the card or button that it lies on.
float roomBeside(const engine::Label& label) {
    const engine::Node* card = label.parent();
    const auto isOne = [](const engine::Node& node) {
        const auto* panel = dynamic_cast<const engine::Panel*>(&node);
        return (panel && panel->hasSkin()) || dynamic_cast<const engine::Button*>(&node);
    };
    while (card && !isOne(*card)) card = card->parent();
    const engine::Rect own = label.screenFrame(), around = card ? card->screenFrame() : engine::Rect();
    if (!card || own.width <= 0) return 100;
    const float scale = own.width / label.size().width, left = own.x + label.textStart().x * scale;
    return std::min(left - around.x, around.right() - left - label.textSize().width * scale);
}

TEST_P(WindowsTest, SurvivesPlayersAndServer) {
    for (const float seconds : {0.f, 0.15f}) {
        SCOPED_TRACE("closed halfway through its opening");
        auto window = open();
        ASSERT_TRUE(window);
        pilot.wait(seconds);
        window->close();
        tellAgain();
        wait(0.1f);
        tellAgain();
        wait(0.5f);
        EXPECT_FALSE(window);
        tellAgain();
    }

    auto window = open();
    wait(0.5f);
    tellAgain();
    wait(0.2f);
    if (!window) return;  // it closes by itself when there is nothing to show
    pilot.picture("window_" + name + "_" + screen.name);
    if (window->style().covers) {
        // What it covers isn't drawn; so nothing of that may show through.
        const auto picture = [&](const char* which) {
            const std::string file = "covers_" + name + "_" + screen.name + which;
            pilot.picture(file);
            return host::readFile(std::filesystem::absolute("build/pictures/" + file + ".png"));
        };
        const auto covering = picture("");
        engine::stage().root().coverWith(nullptr);
        (*Layers)[window->style().layer].coverWith(nullptr);
        EXPECT_EQ(covering == picture("_not"), true)
            << "it isn't as large as the screen: see BaseWindow::slides";
    }
    each(window->root(), [](const engine::Node& node) {
        const auto* label = dynamic_cast<const engine::Label*>(&node);
        if (!label || label->text().empty()) return;
        EXPECT_FALSE(label->text().starts_with("KV_")) << label->text() << " is no text";
        EXPECT_GT(label->layout().size, label->style().size * 0.94f) << label->text() << " has shrunk";
        EXPECT_GT(roomBeside(*label), 4) << label->text() << " touches the edge of its card";
    });

    for (size_t next = 0;; ++next) {
        SCOPED_TRACE("button " + std::to_string(next + 1));
        if (!window || DialogManager->getActivityDialog() != window.get()) {
            window = open();
            wait(0.5f);
            ASSERT_TRUE(window);
        }
        const auto places = buttons(window->root());
        if (next >= places.size()) break;
        pilot.tap(places[next]);
        wait(0.2f);
        tellAgain();
    }

    SCOPED_TRACE("another login");
    tellAgain(true);
    wait(0.5f);
}

INSTANTIATE_TEST_SUITE_P(All, WindowsTest,
                         testing::Combine(testing::ValuesIn(screens), testing::ValuesIn(names())),
                         [](const auto& info) {
                             return std::get<1>(info.param) + std::get<0>(info.param).name;
                         });

}  // namespace
}  // namespace korvalt
