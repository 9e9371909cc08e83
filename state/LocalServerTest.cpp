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

}  // namespace
}  // namespace korvalt
