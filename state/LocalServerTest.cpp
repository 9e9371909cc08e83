// The models of the player's state, connected to the local server.
#include "base/DBCManager.h"
#include "base/ItemId.h"
#include "base/testing/BaseTest.h"
#include "engine/Stage.h"
#include "net/Answers.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "server/World.h"
#include "server/testing/Client.h"
#include "server/testing/LocalServer.h"
#include "state/CityData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/Modules.h"
#include "state/ResourceData.h"
#include "state/RoleSkillData.h"
#include "state/SoilderData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "state/UserData.h"
#include "ui/Modules.h"

namespace korvalt {
namespace {

// Connects the client's models to a server that runs within the test. What is ordered takes effect
// only when the answer has come, so each test waits with `host::waitUntil` for a sign of it before
// it goes on.
class LocalServerTest : public BaseTest {
protected:
    LocalServerTest() {
        makeUiModules(boxes);
        DBCManager->loadAll();
        modules.make(Transport, webSocket);
        makeStateModules(modules);
        // A first client logs in only to get the authentication with which the game's own
        // connection then presents itself. The models are made before that, so they hear the first
        // answers.
        server::Client login(server.address());
        login.logIn("Ann");
        Transport->Connect("127.0.0.1", server.port(), login.authentication);
        Transport->Send(pb::SceInit());
    }

    // Client and server have separate clocks, one in milliseconds and one in seconds. They must
    // move together, or the times that the tests compare would drift apart.
    void pass(int seconds) {
        clock.advance(seconds * 1000);
        server->pass(seconds);
    }

    server::LocalServer server;
    engine::Stage stage{{.headless = true}};
    Modules boxes;  // for messages to the player
};

TEST_F(LocalServerTest, TheClientShowsWhatTheServerKnows) {
    // The castle's level shows that the first state has arrived; before that there is no city to
    // build in.
    ASSERT_TRUE(host::waitUntil([] { return CityData->level(Building::Castle) == 1; }));
    CityData->build(201, Building::Sawmill);
    ASSERT_TRUE(host::waitUntil([] { return !CityData->actions().empty(); }));
    pass(3);
    ASSERT_TRUE(host::waitUntil([] { return CityData->level(Building::Sawmill) == 1; }));
    EXPECT_TRUE(CityData->actions().empty());
    // What it yields is told next.
    ASSERT_TRUE(host::waitUntil([] { return (*ResourceData)[Resource::Wood].speed > 0; }));

    // When something is paid, client and server agree on how much has grown until then.
    pass(1000);
    // Brings the amount up to the present moment, so that afterwards it differs from `shown` by
    // the price alone.
    ResourceData->grow();
    const auto shown = ResourceData->value(Resource::Wood);
    EXPECT_GT(shown, 5000);
    CityData->upgrade(idOf(Building::Barrack));
    ASSERT_TRUE(host::waitUntil([&] { return ResourceData->value(Resource::Wood) != shown; }));
    // An exact comparison: had the two sides counted the growth of those 1000 seconds differently,
    // the server's new amount would not be `shown` less the cost.
    EXPECT_EQ(ResourceData->value(Resource::Wood),
              shown - levelRow(Building::Barrack, 1).integer("CostWood"));
}

TEST_F(LocalServerTest, BothCountAlikeHowLongWorkTakes) {
    ASSERT_TRUE(host::waitUntil([] { return CityData->level(Building::Castle) == 1; }));
    // The levels make the durations depend on buildings and research as well as on the tables, and
    // a million of each resource pays for all four orders.
    server->change("Ann", [](server::Player& player) {
        for (auto& building : *player.mutable_city()->mutable_construction())
            building.set_level(building.type() == pb::SseCity::Castle ? 9 : 7);
        for (auto& research : *player.mutable_technology()->mutable_tech()) research.set_level(3);
        for (auto& resource : *player.mutable_resource()->mutable_res()) resource.set_base(1'000'000);
    });
    // Waits until the change has reached the client, which counts its durations from its own copy
    // of the levels.
    ASSERT_TRUE(host::waitUntil([] { return TechnologyData->level(Technology::SoilderCall) == 3; }));
    constexpr int archer = 10001, number = 7, depot = static_cast<int>(Building::Depot);
    SoilderData->train(archer, number, Building::Barrack);
    SoilderData->upgrade(archer, number);
    TechnologyData->develop(Technology::ProduceWood);
    CityData->upgrade(depot);
    // The upgrade was ordered last, so its action is the sign to look at the others.
    ASSERT_TRUE(host::waitUntil([] { return !CityData->actions().empty(); }));

    // Actions carry the time of their end. No time passes between the orders and this moment, so
    // the end less the server's present is the whole duration.
    const int now = server->player("Ann").now();
    // Training is listed at the barrack, the upgrade of soldiers at the forge.
    for (const Building place : {Building::Barrack, Building::Forge}) {
        ASSERT_EQ(SoilderData->actions(place).size(), 1u);
        const SoldierAction& order = *SoilderData->actions(place).begin();
        EXPECT_EQ(order.time - now, SoilderData->timeOf(order, place)) << nameOf(place);
    }
    ASSERT_EQ(TechnologyData->actions().size(), 1u);
    EXPECT_EQ(TechnologyData->actions().begin()->time - now,
              TechnologyData->researchTime(Technology::ProduceWood));
    EXPECT_EQ(CityData->actions().begin()->time - now, CityData->upgradeTime(depot));
}

TEST_F(LocalServerTest, AnAllianceTakesThePlayerInAndHelpsHim) {
    std::string alliance;
    // Alliances are applied to by id, so the page that the server lists is searched for the name.
    const Subscription reads = UnionData->listed.subscribe([&](const auto& page, int) {
        for (const auto& each : page)
            if (each.name() == "Hearthfire") alliance = each.id();
    });
    ASSERT_TRUE(host::waitUntil([] { return CityData->level(Building::Castle) == 1; }));
    UnionData->askForAlliances(0, 20);
    ASSERT_TRUE(host::waitUntil([&] { return !alliance.empty(); }));
    EXPECT_TRUE(UnionData->apply(alliance));
    ASSERT_TRUE(host::waitUntil([&] { return UnionData->hasApplied(alliance); }));
    // An application is only accepted after a while, so time has to pass before the player is a
    // member.
    pass(60);
    ASSERT_TRUE(host::waitUntil([] { return UnionData->isMember(); }));
    // Joining also clears the application.
    EXPECT_FALSE(UnionData->hasApplied(alliance));

    const int before = UnionData->progressOf(UnionModel::hall).done;
    EXPECT_TRUE(UnionData->give(pb::SceUnionContribute::Food, false, UnionModel::hall));
    // One gift of food brings the hall forward by 10.
    EXPECT_TRUE(host::waitUntil([&] { return UnionData->progressOf(UnionModel::hall).done == before + 10; }));
    EXPECT_EQ(UnionData->giftsToday(pb::SceUnionContribute::Food), 1);

    std::string helper;
    const Subscription thanks = UnionHelpData->received.subscribe(
        [&](const pb::SseUnionHelpResultNotice& notice) { helper = notice.supplier(); });
    const int left = UnionData->helpRequestsLeft();
    // Puts a work of 1000 seconds on the castle at the server, so that there is something to ask
    // help for.
    server->change("Ann", [](server::Player& player) {
        auto& work = *player.mutable_city()->add_action();
        work.set_id(pb::SseCity::Castle);
        work.set_time(player.now() + 1000);
    });
    ASSERT_TRUE(host::waitUntil([] { return UnionHelpModel::works().size() == 1; }));
    const auto end = CityData->actions().begin()->time;
    EXPECT_TRUE(UnionHelpData->askForAll());
    // Asking for all works at once uses up one request.
    EXPECT_TRUE(host::waitUntil([&] { return UnionData->helpRequestsLeft() == left - 1; }));
    pass(26);
    EXPECT_TRUE(host::waitUntil([&] { return !helper.empty(); }));
    // The end is a point in time, so the 26 seconds that passed don't change it; one help moves it
    // 300 seconds nearer.
    EXPECT_EQ(CityData->actions().begin()->time, end - 300);

    // `leave` is tried until it returns true, as it may not be sent while another order is under
    // way.
    EXPECT_TRUE(host::waitUntil([] { return UnionData->leave(); }));
    EXPECT_TRUE(host::waitUntil([] { return !UnionData->isMember(); }));
}

// Runs one order after another against the same player and expects the server to grant each. Their
// sequence matters: the general is taught and equipped before he is dismissed, piece 901 is taken
// off before it is used to enhance 902, and bread is bought before it is used.
TEST_F(LocalServerTest, GrantsALordWhoHasEnoughWhateverIsOrderedAtHome) {
    constexpr int archer = 10001, pill = 20005, bread = 11011, prestige = 20001;
    // `all()[0]` below needs the general to be there.
    ASSERT_TRUE(host::waitUntil([] { return GeneralData->count() == 1; }));
    const int first = GeneralData->all()[0].id;
    server->change("Ann", [](server::Player& player) {
        player.mutable_user()->set_level(20);
        player.mutable_user()->set_gem(10'000);
        player.mutable_energy()->set_energy(1);
        for (auto& resource : *player.mutable_resource()->mutable_res()) resource.set_base(1'000'000);
        auto& hurt = *player.mutable_soilder()->add_hurt();
        hurt.set_index(archer);
        hurt.set_num(20);
        // Two kinds of pieces: 902 gets 10001, while 901 and 903 get 10002.
        for (const int id : {901, 902, 903}) {
            auto& piece = *player.mutable_equipment()->add_equipment();
            piece.set_uniqid(id);
            piece.set_cfgid(10001 + id % 2);
            piece.set_level(1);
        }
        for (const int item : {int{ItemId::NewSeal}, 50003, 40001}) {
            auto& held = *player.mutable_prop()->add_prop();
            held.set_index(item);
            held.set_num(5);
        }
        player.mutable_general()->mutable_refresh()->set_sprite(900);
    });
    // The name goes into the message of a failed check, as the lambdas can't tell which order they
    // are.
    const struct {
        const char* what;
        std::function<bool()> order;
    } orders[] = {
        {"heal", [] { return SoilderData->heal({archer}, true); }},
        {"recruit by card", [] { return GeneralData->recruit(3, GeneralModel::Payment::Card); }},
        {"recruit for souls", [] { return GeneralData->recruit(1, GeneralModel::Payment::Souls); }},
        {"recruit for nothing", [] { return GeneralData->recruit(1, GeneralModel::Payment::Free); }},
        {"teach", [=] { return GeneralData->teach(first, pill, true); }},
        {"put on", [=] { return EquipData->putOn(first, 1, 901); }},
        {"take off", [=] { return EquipData->takeOff(first, 901); }},
        {"put on the best", [=] { return EquipData->putOn(first, std::vector{902}); }},
        {"enhance",
         [] {
             return EquipData->enhance(902, {901, 903});
         }},
        {"more room", [] { return EquipData->buyCapacity(); }},
        {"dismiss", [=] { return GeneralData->dismiss({first}); }},
        {"learn", [] { return RoleSkillData->upgrade(1); }},
        {"forget", [] { return RoleSkillData->reset(); }},
        {"title", [] { return UserData->upgradeTitle(); }},
        {"energy", [] { return UserData->buyEnergy(); }},
        {"award", [] { return UserData->buyAward(prestige); }},
        {"rename", [] { return UserData->rename("Bo"); }},
        {"buy", [] { return StorageData->buy(bread); }},
        {"use", [] { return StorageData->use(bread); }},
        {"buy and use", [] { return StorageData->use(bread, true); }},
    };
    for (const auto& [what, order] : orders) {
        // Empty until an answer comes, since 0 is itself a result: the one for success.
        std::optional<int> result;
        // An order returns false while it can't be sent, so it is tried again until it goes out,
        // and then just once.
        ASSERT_TRUE(host::waitUntil(order)) << what << ": the last order is still under way";
        // Other messages may come in between. Only one with a field "result" counts, found through
        // the message's descriptor, and the first such is kept. The subscription ends with each
        // round, so no answer is credited to a later order.
        const auto hearing = Transport->received.subscribe([&](MessageId, const auto& answer) {
            if (!result && answer.GetDescriptor()->FindFieldByName("result")) result = resultOf(answer);
        });
        ASSERT_TRUE(host::waitUntil([&] { return result.has_value(); })) << what;
        EXPECT_EQ(*result, 0) << what;
    }
    EXPECT_TRUE(host::waitUntil([] { return UserData->name() == "Bo"; }));
}

}  // namespace
}  // namespace korvalt
