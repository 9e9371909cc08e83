// Plays a run of the endless tower against the real local server. The player is away in the middle, and some
// answers never come. Pictures of it: build/pictures/road_*.png.
#include "app/testing/AgreementTest.h"
#include "app/testing/EachServer.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/BloodWarEndWindow.h"
#include "game/challenge/BloodWarSecondaryWindow.h"
#include "server/Lists.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using Run = BloodWarModel::Run;

// Drives the tower's windows by taps and compares client and server after the decisive steps.
// SetUp gives the lord a level, gems and troops; a run then goes through enterTower, sendArmy and
// finishRun in that order, and an exit clears it. loseAnswerTo wraps one request whose answer is
// to get lost. The test takes the same lord through two runs, the first entered free and continued
// over a broken connection, the second paid for with gems.
class TowerTest : public EachServer<AgreementTest> {
protected:
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        server->change(lord, [](server::Player& player) {
            player.mutable_user()->set_level(20);
            player.mutable_user()->set_gem(100);
            player.mutable_vip()->set_level(3);
            server::add(player.mutable_soilder()->mutable_idle(), 10002, 3000);
        });
        expectTheSame("the beginning");
        DialogManager->closeAll(true);  // the window about his new level
        pilot.wait(0.6f);
    }

    // By the way that the building in the city offers.
    void enterTower() {
        openWindow("FuBenWindow");
        road.waitFor("ImageView_2");
        pilot.tap("ImageView_2");
        pilot.wait(0.5f);
    }
    void sendArmy() {
        road.waitFor("TextButton_zuidazhanli");
        pilot.tap("TextButton_zuidazhanli");
        pilot.tap("TextButton_jingong");
        // Without this wait finishRun's loop could end at once, before the run has begun.
        road.waitUntil("the climb", [] { return bloodWarData->isRunning(); });
        EXPECT_FALSE(DialogManager->find<FloorWon>()) << "before the first fight";
        expectTheSame("the army is in the tower");
    }
    // Lets time pass in steps of 10 until the run is over. HasFailure ends the loop too, so that a
    // failed check cannot keep it going for ever.
    void finishRun() {
        while (bloodWarData->isRunning() && !HasFailure()) pass(10);
        road.waitUntil("the end", [] { return DialogManager->find<BloodWarEndWindow>(); });
    }
    // The connection breaks in the middle of it.
    void loseAnswerTo(const std::function<void()>& request) {
        // Armed before the request is made, so that it is this answer that gets lost. The client
        // then learns the outcome only by entering again.
        server->misbehave([](server::Mischief& mischief) { mischief.cut = true; });
        request();
        EXPECT_TRUE(entersAgain());
        expectTheSame("after the answer was lost");
    }
};

INSTANTIATE_TEST_SUITE_P(Servers, TowerTest, eachServer, testing::PrintToStringParamName());

TEST_P(TowerTest, TheArmyClimbsOnWhileThePlayerIsAway) {
    enterTower();
    road.picture("entrance");
    road.open("enter", "TexButton_free");
    pilot.tap("TexButton_free");
    sendArmy();
    pass(20);
    EXPECT_EQ(bloodWarData->run().currentlevel(), 2);
    road.picture("climb");

    pilot.tap("records");
    road.waitFor("replay");
    pilot.tap("replay");
    road.waitFor("skipBtn");
    pilot.wait(3);
    road.picture("replay");
    road.open("skipBtn", "qudingButton");
    road.picture("replay_result");
    pilot.tap("qudingButton");
    road.waitUntil("the tower", [] { return !DialogManager->find<SceneBattle>(); });

    // The next news breaks off, and the connection with it.
    server->misbehave([](server::Mischief& mischief) { mischief.cut = true; });
    // Time passes on the server while the client is cut off: from level 2 after the first 20
    // seconds, the army must have reached at least 5 after 14 + 40 more.
    server->pass(14);
    server->pass(40);
    ASSERT_TRUE(entersAgain());
    expectTheSame("back again");
    EXPECT_GE(bloodWarData->run().currentlevel(), 5);
    EXPECT_TRUE(bloodWarData->isRunning());

    enterTower();
    road.picture("further_up");
    finishRun();
    road.picture("summary");
    EXPECT_FALSE(BattleData->march(2)) << "the army is home before anybody has read this";

    loseAnswerTo([&] { pilot.tap("exit"); });
    EXPECT_EQ(bloodWarData->run().status(), Run::Init) << "one exit is enough";

    // Another run costs gems, and only once, whatever becomes of the answers.
    enterTower();
    road.open("enter", "Button_baoshi");
    server->misbehave([](server::Mischief& mischief) { mischief.refuse = 206; });
    road.open("Button_baoshi", "quxiao");
    pilot.tap("queding");
    // The question shows queding and quxiao, the refusal queding alone. Waiting just for queding
    // would be satisfied by the question.
    road.waitUntil("a refusal", [&] { return pilot.sees("queding") && !pilot.sees("quxiao"); });
    road.agree("refused");
    server->misbehave([](server::Mischief& mischief) { mischief = {}; });
    pilot.wait(1);
    const int gems = UserData->gems(), price = bloodWarData->price();
    road.open("Button_baoshi", "quxiao");
    loseAnswerTo([&] { pilot.tap("queding"); });
    EXPECT_EQ(UserData->gems(), gems - price);
    // The entry paid for outlasts the broken connection: the run starts by TexButton_free without
    // another payment, so the balance stays at gems - price to the end.
    enterTower();
    road.open("enter", "TexButton_free");
    pilot.tap("TexButton_free");
    sendArmy();
    finishRun();
    road.open("exit", "enter");
    road.waitUntil("an empty tower", [] { return bloodWarData->run().status() == Run::Init; });
    expectTheSame("the second run");
    EXPECT_EQ(UserData->gems(), gems - price);
}

}  // namespace
}  // namespace korvalt
