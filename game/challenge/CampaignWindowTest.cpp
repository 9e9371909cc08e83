#include "game/challenge/CampaignWindow.h"

#include "base/DBCManager.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/CampaignData.h"
#include "game/challenge/FuBenWindow.h"
#include "game/challenge/Story.h"
#include "game/reward/TaskCompleteWindow.h"
#include "game/testing/LordTest.h"

namespace korvalt {
namespace {

class CampaignWindowTest : public OnAllScreens<LordTest> {
protected:
    CampaignWindowTest() : OnAllScreens("campaign") {}

    // Wins so many fights, the first with one star, the next with two and so on.
    void win(int fights) {
        lord.mutable_drama()->clear_chapter();
        for (int i = 0; i < fights; ++i) {
            if (i % 10 == 0) lord.mutable_drama()->add_chapter()->set_id(1100 + i / 10);
            auto& point = *lord.mutable_drama()->mutable_chapter()->rbegin()->add_fightpoint();
            point.set_id((1100 + i / 10) * 100 + i % 10);
            point.set_star(1 + i % 3);
        }
        tell(lord.drama());
    }
    void skipStory() {
        pilot.wait(0.5f);
        if (auto* story = DialogManager->find<Story>()) story->close();
        pilot.wait(0.5f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, CampaignWindowTest, allScreens(), screenName);

TEST_P(CampaignWindowTest, LooksRight) {
    lord.mutable_user()->set_level(9);
    tell(lord.user());
    open<FuBenWindow>();
    picture("hub");
    DialogManager->closeAllAndKillQueue(true);
    pilot.wait(0.5f);
    open<CampaignWindow>();
    picture("story");
    skipStory();
    picture("new");
    win(16);
    picture("ending");
    skipStory();
    pilot.tap("continueFightBtn");
    skipStory();
    picture("middle");
    win(20);
    picture("fallen");
    skipStory();
    picture("claim");
    TaskCompleteWindow::alertByTask(rewardsOf(DBCManager->get("Chapter", 1100)));
    picture("reward");
}

}  // namespace
}  // namespace korvalt
