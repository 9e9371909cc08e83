// Two lords attack the stone giant on the same evening, with the real server. Pictures of it:
// build/pictures/road_*.png.
#include "app/testing/AgreementTest.h"
#include "app/testing/EachServer.h"
#include "base/testing/AtHour.h"
#include "game/activity/GiantHunt/SaveHero.h"
#include "game/activity/GiantHunt/SaveHeroModel.h"
#include "game/world/CityWorld.h"
#include "game/world/worldBoss.h"
#include "net/PlatformManager.h"
#include "net/ServerData.h"
#include "protocol/attack.pb.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/testing/Client.h"

namespace korvalt {
namespace {

// Lets one lord attack through the client's windows and Bell through plain messages, then checks
// that both have struck one shared giant. SetUp makes the two equal in level and bowmen and dates
// the region's opening to the present. The test looks for the giant on the map, keeps its tile in
// giant_ for the later taps and questions, sends both marches and passes time until they have
// struck. At the end both sides must be told the same hit points.
class GiantHuntTest : public EachServer<AgreementTest> {
protected:
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        bell.enterGame("Bell");
        for (const auto& name : {lord, std::string("Bell")})
            server->change(name, [](server::Player& player) {
                player.mutable_user()->set_level(10);
                server::add(player.mutable_soilder()->mutable_idle(), bowmen, 400);
            });
        openRegion();
        expectTheSame("the beginning");
        DialogManager->closeAll(true);  // the window about his new level
        pilot.wait(0.6f);
    }

    // Activities count their days from now on, for client and server.
    void openRegion() {
        // A copy of the platform's list, which has no effect until it is handed to ServerData
        // below. The client gets the opening as a text and the server as a number, both from the
        // same player's time, so they count the same days.
        std::vector<ServerCountry> servers = PlatformManager->currentPlatform().getServerList();
        server->change(lord, [&](const server::Player& player) {
            servers[0].list[0].openTime = dateAndTime(player.now());
            server::world().open(player.now());
        });
        ServerData->setServerList(servers);
    }

    // Answer can't be deduced and is named at the call, while Request follows from the argument.
    template <class Answer, class Request>
    Answer bellAsks(const Request& request) {
        bell.send(request);
        return bell.next<Answer>();
    }
    // Bell has no map to look at and asks the server where the giant is. The march takes 20 of the
    // 400 bowmen and the first general.
    void bellAttacks() {
        const auto place = bellAsks<pb::SseWorldBossLocate>(pb::SceWorldBossLocate());
        pb::SceMarchAttackWorldBoss attack;
        attack.set_x(place.x());
        attack.set_y(place.y());
        attack.set_general(server->player("Bell").general().general(0).id());
        attack.add_soilder()->set_index(bowmen);
        // The entry added above is reached again by its index, because set_index returns nothing
        // to continue with.
        attack.mutable_soilder(0)->set_num(20);
        EXPECT_EQ(bellAsks<pb::SseMarchAttackWorldBoss>(attack).result(), 0);
    }
    // Needs giant_ to be set and the world to be shown. The frame is asked for at each tap, since
    // the map may have moved in between.
    void tapGiant() {
        pilot.tap(CityWorld::getWorld()->frameOf(giant_).centre());
        road.waitUntil("the giant", [] { return DialogManager->find<worldBoss>(); });
        pilot.wait(0.3f);
    }

    static constexpr int bowmen = 10001;
    // Members are made in the order of their declaration, so the hour is set before Bell's client
    // is made, and the lords enter later, in SetUp.
    const AtHour evening_{20, std::time(nullptr)};
    server::Client bell{server.address()};
    Tile giant_;
};

INSTANTIATE_TEST_SUITE_P(Servers, GiantHuntTest, eachServer, testing::PrintToStringParamName());

TEST_P(GiantHuntTest, TwoLordsStrikeTheSameOne) {
    pass(13);  // until the next heartbeat
    road.open("Button_huodong_day", "zhaodao");
    road.picture("evening");
    pilot.tap("zhaodao");
    // The world may not be shown yet, and its objects may arrive later, so each attempt searches
    // the whole map. A default Tile stands for not found.
    road.waitUntil("the giant on the map", [&] {
        if (!CityWorld::getWorld()) return false;
        for (int x = 0; x < WorldModel::size; ++x)
            for (int y = 0; y < WorldModel::size; ++y)
                if (const auto* object = WorldData->at({x, y}))
                    if (object->type() == pb::SseBattleField::WORLDBOSS) giant_ = {x, y};
        return giant_ != Tile();
    });
    pilot.wait(1);
    road.picture("giant");
    tapGiant();
    road.picture("giant_told");
    // Kept as a number from before both strikes, to compare with later.
    const int hp = SaveHeroModel->boss().hp;
    road.open("gongji", "TextButton_zuidazhanli");
    pilot.tap("TextButton_zuidazhanli");
    pilot.tap("TextButton_jingong");
    road.waitUntil("the march", [] { return BattleData->out() == 1; });
    pilot.wait(1);
    road.picture("march_to_giant");
    bellAttacks();

    pb::SceWorldBossLoad look;
    look.set_x(giant_.x);
    look.set_y(giant_.y);
    // The rank is expected to stay 0 until Bell has struck.
    const auto hasBellStruck = [&] { return bellAsks<pb::SseWorldBossLoad>(look).rank() > 0; };
    // Bell is asked just when the lord's own march is home, since the first condition cuts the
    // second short. Forty rounds of 120 limit the wait to 4800.
    for (int marches = 0; marches < 40 && (BattleData->out() > 0 || !hasBellStruck()); ++marches) pass(120);
    // The giant is opened again, so that the model is compared after both strikes and not with
    // what it held before.
    tapGiant();
    EXPECT_LT(SaveHeroModel->boss().hp, hp);
    EXPECT_GT(SaveHeroModel->selfScore(), 10);
    road.picture("struck");
    const auto hers = bellAsks<pb::SseWorldBossLoad>(look);
    EXPECT_EQ(hers.hp(), SaveHeroModel->boss().hp);
    // A larger rank is a worse place: Bell's 20 bowmen did less than the lord's march.
    EXPECT_GT(hers.rank(), SaveHeroModel->selfRank());
}

}  // namespace
}  // namespace korvalt
