// Plays a lord's first war as he would, with a second player beside him: the armies of both march on while
// the server falls, and in the end the client knows what the server knows. Pictures of it:
// build/pictures/road_*.png.
#include "app/testing/AgreementTest.h"
#include "app/testing/EachServer.h"
#include "game/battle/SceneBattle.h"
#include "game/mail/BattleReportWindow.h"
#include "game/world/CityWorld.h"
#include "protocol/attack.pb.h"
#include "server/Land.h"
#include "server/Lists.h"
#include "server/testing/Client.h"
#include "ui/ListPanel.h"

namespace korvalt {
namespace {

using server::Player;

// Lets the lord play through the client's windows while Bell, a bare protocol client, attacks him
// by messages. SetUp puts both on free tiles near one weak city and gives them the same troops and
// resources, and the test scouts and attacks that city while Bell marches on the lord.
// restartServer falls in between, with armies under way, during a replay and while an attack is
// still coming. The helpers rely on the window they start from: tapNeighbour needs the world map,
// readReport the mailbox page that openReports shows.
class WarTest : public EachServer<AgreementTest> {
protected:
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        enterBell();
        placeLords();
        // The pairs copy home_ and camp_ here, so placeLords must have filled them before.
        for (const auto& [name, place] : {std::pair(lord, home_), {"Bell", camp_}})
            server->change(name, [place](Player& player) {
                player.mutable_march()->set_x(place.x);
                player.mutable_march()->set_y(place.y);
                player.mutable_user()->set_level(10);
                server::add(player.mutable_soilder()->mutable_idle(), bowmen, 400);
                for (auto& resource : *player.mutable_resource()->mutable_res()) resource.set_base(5000);
            });
        expectTheSame("the beginning");
        DialogManager->closeAll(true);  // the window about his new level
        pilot.wait(0.6f);
    }

    void enterBell() { bell.enterGame("Bell"); }
    // Sends the attack as a message, without any window, under her first general. It takes 40 of
    // her 400 bowmen, so she has enough for both attacks of the test. Result 0 means that the
    // server has accepted it, so the march is under way on return.
    void bellAttacks() {
        const Player attacker = server->player("Bell");
        pb::SceMarchAttackCity attack;
        attack.set_uid(Config->uid());
        attack.set_x(home_.x);
        attack.set_y(home_.y);
        attack.set_general(attacker.general().general(0).id());
        attack.add_soilder()->set_index(bowmen);
        attack.mutable_soilder(0)->set_num(40);
        bell.send(attack);
        EXPECT_EQ(bell.next<pb::SseMarchAttackCity>().result(), 0);
    }

    // Goes by the fields to the world map, and waits until the land around home is there.
    void goToWorld() {
        if (!CityWorld::getWorld()) {
            road.open("Button_qiehuan", "CityResource");
            pilot.tap("Button_qiehuan");
        }
        road.waitUntil("the land", [] { return CityWorld::getWorld() && WorldData->at(home()); });
    }
    // The tile as the client has been told it, whereas home_ is the one the test chose.
    static Tile home() { return {Config->mx, Config->my}; }
    // Looks for the neighbour by the numbers of his tile.
    void tapNeighbour() {
        // The line break ends the input of each number. The map has to move there before frameOf
        // gives a place on the screen that can be tapped.
        pilot.type("Panel_shangbu_shijie/x", std::to_string(neighbour_.x) + "\n");
        pilot.type("Panel_shangbu_shijie/y", std::to_string(neighbour_.y) + "\n");
        pilot.tap("Button_sousuo_Clone");
        pilot.wait(1);
        pilot.tap(CityWorld::getWorld()->frameOf(neighbour_).centre());
        road.waitFor("TextButton_zhencha");
    }
    void openReports() {
        road.open("Button_youjian", "CheckBox_2");
        pilot.tap("CheckBox_2");
        pilot.wait(0.5f);
    }
    // The newest is the first.
    void readReport(int number) {
        const Widget& list = pilot.get<Widget>("page_2/ScrollView_youjian");
        // Numbers count from 1: after both battles 1 is the lord's own, which came last, and 2 is
        // Bell's attack before it. The cast to a reference throws if the scroll view's first child
        // is no ListPanel.
        pilot.tap(&dynamic_cast<ListPanel&>(*list.children().front()).row(number).root());
        road.waitUntil("a report", [] { return DialogManager->find<BattleReportWindow>(); });
    }
    // So many seconds pass before the lord is back.
    void restartServer(int seconds = 0) {
        server.stop();
        // The client must have noticed the loss before the server is back, or entersAgain would
        // have no new entry to wait for.
        road.waitFor("sceneloading");
        server.start();
        server->pass(seconds);
        road.waitUntil("the game", [&] { return entersAgain(); });
        // Bell's connection fell with the server as well, and she needs a new one to attack or to
        // get her mail.
        enterBell();
    }

    static constexpr int bowmen = 10001;
    // Gets the address once, from the base class's server, which is built before this member.
    // After a restart the same client enters again.
    server::Client bell{server.address()};
    Tile neighbour_, home_, camp_;

private:
    // Both near a weak neighbour.
    void placeLords() {
        const server::Land land(1);
        const auto isFree = [&](Tile tile) {
            return land.at(tile.x, tile.y).type() == pb::SseBattleField::SPACE;
        };
        // Takes the first city that fits and returns with the three fields set to it. A city at
        // (30, 50), for example, puts home_ at (28, 46) and camp_ at (32, 46), four tiles apart in
        // one row. Starting at 20 and ending before 280 keeps the tiles looked up between 16 and
        // 281.
        for (int y = 20; y < 280; ++y)
            for (int x = 20; x < 280; ++x) {
                const auto city = land.at(x, y);
                neighbour_ = {x, y};
                home_ = {x - 2, y - 4};
                camp_ = {x + 2, y - 4};
                if (city.type() == pb::SseBattleField::CITY && !city.protect() && city.level() < 10 &&
                    isFree(home_) && isFree(camp_))
                    return;
            }
    }
};

INSTANTIATE_TEST_SUITE_P(Servers, WarTest, eachServer, testing::PrintToStringParamName());

TEST_P(WarTest, ScoutsFightsAndIsAttackedWhileTheServerFalls) {
    // The first question about the land is lost.
    road.open("Button_qiehuan", "CityResource");
    server->misbehave([](server::Mischief& mischief) { mischief.mute = true; });
    pilot.tap("Button_qiehuan");
    pilot.wait(1);
    server->misbehave([](server::Mischief& mischief) { mischief = {}; });
    // Nothing is tapped again after the mute ends, so the land can only come if the client repeats
    // its question by itself.
    road.waitUntil("the land", [&] { return WorldData->at(neighbour_); });
    road.picture("world");

    tapNeighbour();
    road.picture("neighbour");
    // The first scout is refused.
    server->misbehave([](server::Mischief& mischief) { mischief.refuse = 206; });
    road.open("TextButton_zhencha", "quxiao");
    road.picture("scout");
    pilot.tap("queding");
    road.waitUntil("a refusal", [&] { return pilot.sees("queding") && !pilot.sees("quxiao"); });
    road.agree("refused");
    server->misbehave([](server::Mischief& mischief) { mischief = {}; });
    tapNeighbour();
    pilot.tap("TextButton_shoucang");
    pilot.wait(0.5f);
    road.open("Button_dingwei_Clone_Clone_Clone", "CheckBox_2");
    pilot.tap("CheckBox_2");
    road.waitFor("page_2/detectBtn");
    road.picture("marked");
    pilot.tap("page_2/detectBtn");
    road.agree("scout_again");
    road.waitUntil("the scout", [] { return DialogManager->find<DetectReportWindow>(); });
    road.picture("scouted");
    expectTheSame("scouted");

    road.open("TextButton_jingong", "TextButton_zuidazhanli");
    pilot.tap("TextButton_zuidazhanli");
    road.picture("army");
    // The button of the same name opened the choice of the army before; here it sends the army
    // off.
    pilot.tap("TextButton_jingong");
    road.waitUntil("the march", [] { return BattleData->out() == 1; });
    road.picture("march");

    bellAttacks();
    road.waitFor("Button_junqing2");
    restartServer();
    expectTheSame("after the restart");
    goToWorld();
    road.picture("armies");
    road.open("Button_junqing", "callBackBtn");
    road.picture("own_army");
    road.closeWindow();
    road.open("Button_junqing2", "toutBtn");
    road.picture("enemy");
    road.closeWindow();

    // Both arrive, Bell first.
    pass(70);
    EXPECT_EQ(BattleData->enemies(), 0);
    const auto& reports = MailData->mails(Mailbox::Reports);
    ASSERT_EQ(reports.size(), 3u);
    // The middle one of three, between the scout's report and the lord's own battle, is Bell's
    // attack. Equal bytes show that both sides were told of the same battle.
    EXPECT_EQ(reports[1]->battlereport().SerializeAsString(),
              bell.next<pb::SseMailUpdate>().mail(0).battlereport().SerializeAsString());
    openReports();
    readReport(2);
    road.picture("plundered");
    pilot.tap("Button_guanbi");
    pilot.wait(0.5f);

    // The connection breaks while he watches his own battle; then he watches it again.
    readReport(1);
    road.picture("battle_report");
    pilot.tap("TextButton_bofang");
    pilot.wait(4);
    EXPECT_TRUE(DialogManager->find<SceneBattle>());
    restartServer();
    EXPECT_FALSE(DialogManager->find<SceneBattle>());
    // No openReports here: the mailbox must have stayed open on its page through the restart,
    // while the replay above it was closed.
    readReport(1);
    pilot.tap("TextButton_bofang");
    road.waitFor("skipBtn");
    road.picture("battle");
    road.open("skipBtn", "qudingButton");
    road.picture("result");
    pilot.tap("qudingButton");
    road.waitUntil("the mailbox", [] { return !DialogManager->find<SceneBattle>(); });
    road.closeWindow();

    pass(70);
    EXPECT_EQ(BattleData->out(), 0);
    expectTheSame("peace");

    bellAttacks();
    road.waitUntil("the enemy", [] { return BattleData->enemies() == 1; });
    // The 100 seconds pass before the lord is back, so the attack is over by then and he must not
    // find an enemy left over from before the fall.
    restartServer(100);
    EXPECT_EQ(BattleData->enemies(), 0);
    expectTheSame("the end");
}

}  // namespace
}  // namespace korvalt
