// Plays the first chapter of the campaign from the door of the tower to the reward, with the taps of a
// player.
#include "app/testing/AgreementTest.h"
#include "app/testing/EachServer.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/CampaignWindow.h"
#include "game/challenge/Story.h"
#include "game/reward/TaskCompleteWindow.h"
#include "server/Lists.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Plays a lord who is raised on the server and then acts through taps: the chapter is opened, its
// story read, ten fights fought in order and the reward taken. The two helpers hold the repeated
// tap sequences and leave the screen ready for what follows, a story closed or a battle scene
// gone. Between the stages the test calls expectTheSame with the name of the moment, so a failure
// tells how far the chapter had come.
class CampaignTest : public EachServer<AgreementTest> {
protected:
    void hearStory(const char* name) {
        road.waitFor("ImageView_duihuakuang");
        road.picture(name);
        // The length of a story isn't fixed here, so taps go on until its dialog is gone. The
        // limit of nine keeps a story that stays open from hanging the test.
        for (int lines = 0; DialogManager->find<Story>() && lines < 9; ++lines) {
            pilot.tap("ImageView_duihuakuang");
            pilot.wait(0.5f);
        }
    }
    // The lines of the list begin with what the chapter is about.
    void fight(int number) {
        ListPanel& fights = *DialogManager->find<CampaignWindow>()->getContentView();
        // Fight 1 is row(2) and fight 10 is row(11). The button is looked up inside its row and
        // passed as a widget, since its name alone wouldn't tell which fight is meant.
        pilot.tap(&fights.row(1 + number).get("kaizhananniu_Clone"));
        road.waitFor("TextButton_zuidazhanli");
        pilot.wait(0.5f);
        pilot.tap("TextButton_zuidazhanli");
        pilot.tap("TextButton_jingong");
        road.waitFor("skipBtn", 20);
        expectTheSame("during the replay");
        pilot.tap("skipBtn");
        road.waitFor("qudingButton");
        pilot.wait(1);
        if (number == 1) road.picture("victory");
        pilot.tap("qudingButton");
        // The next fight begins in the campaign window's list, so the battle scene must be gone
        // before this returns.
        road.waitUntil("the end of the replay", [] { return !DialogManager->find<SceneBattle>(); });
        pilot.wait(0.5f);
    }
};

INSTANTIATE_TEST_SUITE_P(Servers, CampaignTest, eachServer, testing::PrintToStringParamName());

TEST_P(CampaignTest, AChapterFromItsFirstStoryToItsReward) {
    road.enterAsNewPlayer(lord);
    server->change(lord, [](server::Player& ada) {
        ada.mutable_user()->set_level(10);
        ada.mutable_energy()->set_energy(50);
        server::add(ada.mutable_soilder()->mutable_idle(), 10001, 3000);
    });
    expectTheSame("he is raised");
    DialogManager->closeAll(true);
    pilot.wait(0.6f);
    openWindow("FuBenWindow");
    pilot.wait(0.5f);
    road.open("ImageView_1", "contentView");
    hearStory("opening");
    for (int number = 1; number <= 10; ++number) {
        SCOPED_TRACE(number);
        fight(number);
        expectTheSame("after a fight");
        if (number == 1) road.picture("next fight");
    }
    // Eight fights cost 2 each and the other two 3 and 4. That is 23 of the 50, which leaves 27.
    EXPECT_EQ(server->player(lord).energy().energy(), 50 - 8 * 2 - 3 - 4);
    hearStory("ending");
    road.picture("fallen");
    // The centre is read before the first tap, because the second tap goes to the point and not to
    // the widget, which may be gone by then. The pair acts like a hasty double tap, after which
    // the popup must still come.
    const engine::Vec2 button = pilot.get<Widget>("lingqujiangli").screenFrame().centre();
    pilot.tap("lingqujiangli");
    pilot.tap(button);
    road.waitUntil("the reward", [] { return DialogManager->find<TaskCompleteWindow>(); });
    pilot.wait(0.5f);
    road.picture("reward");
    // Nothing is tapped here: the popup has to close by itself.
    road.waitUntil("the end of the popup", [] { return !DialogManager->find<TaskCompleteWindow>(); });
    expectTheSame("after the reward");
    EXPECT_EQ(server->player(lord).drama().chapter(0).reward(), 1);
    EXPECT_FALSE(CampaignData->canTakeReward(1100));
    pilot.tap("continueFightBtn");
    hearStory("second chapter");
}

}  // namespace
}  // namespace korvalt
