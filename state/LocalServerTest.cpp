// The models of the player's state against the real server.
#include "base/DBCManager.h"
#include "base/testing/BaseTest.h"
#include "engine/Stage.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "server/testing/Client.h"
#include "server/testing/LocalServer.h"
#include "state/CityData.h"
#include "state/Modules.h"
#include "state/ResourceData.h"
#include "state/SoilderData.h"
#include "state/TechnologyData.h"

namespace korvalt {
namespace {

class LocalServerTest : public BaseTest {
protected:
    LocalServerTest() {
        DBCManager->loadAll();
        modules.make(Transport, webSocket);
        makeStateModules(modules);
        server::Client login(server.address());
        login.logIn("Ann");
        Transport->Connect("127.0.0.1", server.port(), login.authentication);
        Transport->Send(pb::SceInit());
    }

    void pass(int seconds) {
        clock.advance(seconds * 1000);
        server->pass(seconds);
    }

    server::LocalServer server;
    engine::Stage stage{{.headless = true}};
};

TEST_F(LocalServerTest, TheClientShowsWhatTheServerKnows) {
    ASSERT_TRUE(host::waitUntil([] { return CityData->level(Building::Castle) == 1; }));
    CityData->build(201, Building::Sawmill);
    ASSERT_TRUE(host::waitUntil([] { return !CityData->actions().empty(); }));
    pass(3);
    ASSERT_TRUE(host::waitUntil([] { return CityData->level(Building::Sawmill) == 1; }));
    EXPECT_TRUE(CityData->actions().empty());

    // Both count alike how much has grown by the time that something is paid.
    pass(1000);
    ResourceData->grow();
    const auto shown = ResourceData->value(Resource::Wood);
    EXPECT_GT(shown, 5000);
    CityData->upgrade(idOf(Building::Barrack));
    ASSERT_TRUE(host::waitUntil([&] { return ResourceData->value(Resource::Wood) != shown; }));
    EXPECT_EQ(ResourceData->value(Resource::Wood),
              shown - levelRow(Building::Barrack, 1).integer("CostWood"));
}

TEST_F(LocalServerTest, BothCountAlikeHowLongWorkTakes) {
    ASSERT_TRUE(host::waitUntil([] { return CityData->level(Building::Castle) == 1; }));
    server->change("Ann", [](server::Player& player) {
        for (auto& building : *player.mutable_city()->mutable_construction())
            building.set_level(building.type() == pb::SseCity::Castle ? 9 : 7);
        for (auto& research : *player.mutable_technology()->mutable_tech()) research.set_level(3);
        for (auto& resource : *player.mutable_resource()->mutable_res()) resource.set_base(1'000'000);
    });
    ASSERT_TRUE(host::waitUntil([] { return TechnologyData->level(Technology::SoilderCall) == 3; }));
    constexpr int archer = 10001, number = 7, depot = static_cast<int>(Building::Depot);
    SoilderData->train(archer, number, Building::Barrack);
    SoilderData->upgrade(archer, number);
    TechnologyData->develop(Technology::ProduceWood);
    CityData->upgrade(depot);
    ASSERT_TRUE(host::waitUntil([] { return !CityData->actions().empty(); }));

    const int now = server->player("Ann").now();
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

}  // namespace
}  // namespace korvalt
