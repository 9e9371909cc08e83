// A new lord visits the fair, with the real server.
#include "app/testing/LocalGameTest.h"
#include "game/activity/Guoqing.h"
#include "server/World.h"
#include "state/Guoqingmodel.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

using FairTest = LocalGameTest;

// Takes the fair's gift while the server cuts the answer, then logs in again and checks that the
// gems came once and the button is gone.
TEST_F(FairTest, GivesOnceADayAlsoWhenTheAnswerIsLost) {
    road.enterAsNewPlayer("Ada");
    server->change("Ada", [](const server::Player& player) {
        constexpr int day = 86'400;
        // Dates the opening 3,283,200 seconds back from the player's own time.
        server::world().open(player.now() - 38 * day);
    });
    server->pass(1);
    road.waitUntil("the fair", [] { return Guoqingmodel->isFlash(); });
    const int gems = UserData->gems();
    open<Guoqing>();
    pilot.wait(0.5f);
    server->misbehave([](server::Mischief& mischief) { mischief.cut = true; });
    pilot.tap("rewardButton");
    ASSERT_TRUE(entersAgain()) << "the answer was lost";
    // The answer was lost, so the client learns of its 10 gems through the new login.
    EXPECT_EQ(UserData->gems(), gems + 10);
    EXPECT_FALSE(Guoqingmodel->isFlash());
    open<Guoqing>();
    pilot.wait(0.5f);
    EXPECT_FALSE(pilot.sees("rewardButton"));
    road.picture("fair");
}

}  // namespace
}  // namespace korvalt
