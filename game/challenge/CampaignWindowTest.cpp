/*
 * Tests the campaign's model and window by feeding them server messages and tapping through the
 * interface. CampaignWindowTest compares pictures on several screens after so many wins, while
 * CampaignTest builds progress fight by fight and checks the rules: which fight is next, when a
 * result may be seen, what the guide allows. Both change the lord's drama record and tell it as a
 * whole, after emptying record and model so that no earlier progress remains.
 */
#include "game/challenge/CampaignWindow.h"

#include "base/DBCManager.h"
#include "game/battle/SceneBattle.h"
#include "game/battle/testing/TestBattle.h"
#include "game/challenge/CampaignData.h"
#include "game/challenge/FuBenWindow.h"
#include "game/challenge/Story.h"
#include "game/march/Army2War.h"
#include "game/reward/TaskCompleteWindow.h"
#include "game/testing/LordTest.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

class CampaignWindowTest : public OnAllScreens<LordTest> {
protected:
    CampaignWindowTest() : OnAllScreens("campaign") {}

    // Wins so many fights, the first with one star, the next with two and so on.
    void win(int fights) {
        lord.mutable_drama()->clear_chapter();
        CampaignData->restoreOriginal();
        for (int i = 0; i < fights; ++i) {
            // Ten fights make a chapter. The sixteenth, i = 15, is fight 110105 in chapter 1101
            // and gets 1 star.
            if (i % 10 == 0) lord.mutable_drama()->add_chapter()->set_id(1100 + i / 10);
            auto& point = *lord.mutable_drama()->mutable_chapter()->rbegin()->add_fightpoint();
            point.set_id((1100 + i / 10) * 100 + i % 10);
            point.set_star(1 + i % 3);
        }
        tell(lord.drama());
    }
    void skipStory() {
        pilot.wait(0.5f);
        DialogManager->close<Story>();
        pilot.wait(0.5f);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, CampaignWindowTest, allScreens(), screenName);

TEST_P(CampaignWindowTest, LooksRight) {
    lord.mutable_user()->set_level(9);
    tell(lord.user());
    open<FuBenWindow>();
    picture("hub", "locked Opens at lord level 12");
    DialogManager->closeAll(true);
    pilot.wait(0.5f);
    win(0);
    open<CampaignWindow>();
    picture("story", "Steward Oswin Skip");
    skipStory();
    picture("new",
            "zhangjiegongluezhong0 The Robbed Mill zhangjieweijiesuo The Toll Bridge … 30 soldiers wait "
            "there. Rewards food x500 jianglingjingyan x20 Do well here bing_10001 Bowman Energy energy 2 "
            "(have 20) npc_2 Greenmoor Ford Fight (grey)");
    // The window still shows chapter 1100, which these wins complete, so its ending plays. Six
    // fights of chapter 1101 are won as well, hence the 60% further down.
    win(16);
    picture("ending", "Captain Crumb Skip");
    skipStory();
    pilot.tap("continueFightBtn");
    // The tap turns to chapter 1101 for the first time, which plays its opening.
    skipStory();
    picture("middle",
            "zhangjieyiwancheng The Robbed Mill 100% zhangjiegongluezhong0 The Toll Bridge 60% "
            "zhangjieweijiesuo … npc_15 Toll-Keeper Snipe star1 star1 star1 Fight … 324 soldiers wait there. "
            "… npc_16 Millbrook Bridge star1 star1_2 star1_2 Fight");
    // Completes chapter 1101 while it is shown: the ending plays, and then the list goes to the
    // reward.
    win(20);
    picture("fallen", "Baron Half-a-Coin Skip");
    skipStory();
    picture("claim",
            "zhangjieyiwancheng0 The Toll Bridge 100% zhangjiegongluezhong The Laughing Wood … zhaomuka_2 x1 "
            "stone x28K prestige x40 gem x20 Collect");
    // Opens the reward window directly, without taking the reward, so only its look is tested.
    TaskCompleteWindow::tellRewards(rewardsOf(DBCManager->get("Chapter", 1100)));
    picture("reward", "zhaomuka_2 x1 Town Crier wood x14K Wood prestige x20 Prestige gem x20 Gems");
}

class CampaignTest : public LordTest {
protected:
    CampaignTest() {
        lord.mutable_drama()->clear_chapter();
        CampaignData->restoreOriginal();
    }
    // The answer to an attack, and what the server tells then.
    void fight(int id, int stars) {
        pb::SseDramaAttack answer;
        answer.set_fightpoint(id);
        answer.set_star(stars);
        *answer.mutable_battle() = TestBattle().record;
        server.send(answer);
        // The progress follows the answer at once, while the replay is still open.
        note(id, stars);
    }
    void note(int id, int stars) {
        auto& chapters = *lord.mutable_drama()->mutable_chapter();
        // The chapter is the id without its last two digits: 110009 / 100 is 1100. Only the last
        // chapter is compared, so fights have to be noted chapter by chapter.
        if (chapters.empty() || chapters.rbegin()->id() != id / 100) chapters.Add()->set_id(id / 100);
        auto& point = *chapters.rbegin()->add_fightpoint();
        point.set_id(id);
        point.set_star(stars);
        tell(lord.drama());
    }
    CampaignWindow& show() {
        auto& window = open<CampaignWindow>();
        pilot.wait(0.5f);
        // The opening plays when a chapter is first shown and would cover the window.
        DialogManager->close<Story>();
        pilot.wait(0.2f);
        return window;
    }

    static constexpr int first = 110000, last = 111109;
};

TEST_F(CampaignTest, TheNextFightFollowsFromWhatIsWon) {
    EXPECT_EQ(CampaignData->nextFight(), first);
    EXPECT_FALSE(CampaignData->hasFoughtFirst());
    note(first, 0);
    EXPECT_EQ(CampaignData->nextFight(), first) << "a fight that was lost is still the next one";
    EXPECT_TRUE(CampaignData->hasFoughtFirst());
    EXPECT_FALSE(CampaignData->isFightWon(first));
    // Fights 1 to 7 are left out on purpose: the model looks only at the last one. The stars add
    // up to 0 + 1 + 3 = 4.
    note(first + 8, 1);
    note(first + 9, 3);
    EXPECT_EQ(CampaignData->allStars(), 4);
    EXPECT_TRUE(CampaignData->isChapterWon(1100));
    EXPECT_EQ(CampaignData->nextFight(), 110100);
    EXPECT_EQ(CampaignData->currentChapter(), 1101);
    EXPECT_TRUE(CampaignData->canTakeReward(1100));

    // No row follows the last fight, so the next id is 111110, and the current chapter falls back
    // to that of the table's last row.
    note(last, 1);
    EXPECT_GT(CampaignData->nextFight(), last);
    EXPECT_EQ(CampaignData->currentChapter(), 1111);
    EXPECT_TRUE(CampaignData->canTakeReward(1111));
    lord.mutable_drama()->mutable_chapter()->rbegin()->set_reward(1);
    tell(lord.drama());
    EXPECT_FALSE(CampaignData->canTakeReward(1111));
}

// The server reports a victory at once, but the player must see the replay first.
TEST_F(CampaignTest, WhatAFightHasBroughtShowsAfterItsReplay) {
    // Nine wins leave 110009 as the next fight, so the victory below completes the chapter.
    for (int id = first; id < first + 9; ++id) note(id, 2);
    CampaignWindow& window = show();
    fight(first + 9, 3);
    pilot.wait(1);
    // The model knows of the victory by now, but catchUp() does nothing while the battle scene
    // exists.
    EXPECT_FALSE(DialogManager->find<Story>());
    DialogManager->find<SceneBattle>()->close();
    pilot.wait(0.5f);
    ASSERT_TRUE(DialogManager->find<Story>()) << "the chapter's ending";
    EXPECT_TRUE(window.get("lingqujiangli").enabled());
    DialogManager->find<Story>()->close();

    // Its answer was lost: there is no replay.
    window.turnToChapter(1101);
    note(110100, 1);
    pilot.wait(0.5f);
    EXPECT_TRUE(window.getContentView()->row(3).get("kaizhananniu_Clone").enabled());
}

TEST_F(CampaignTest, TheServerMayTellOfAChapterAloneAndBeforeItsAnswer) {
    for (int id = first; id < first + 9; ++id) note(id, 2);
    tell<pb::SseDrama>("chapter { id: 1101 fightPoint { id: 110100 star: 3 } }");
    // Nine fights with 2 stars and one with 3 make 21. A message about chapter 1101 must leave the
    // 18 of chapter 1100 alone.
    EXPECT_EQ(CampaignData->allStars(), 21);
    // Naming the chapter without fights takes its 3 stars away again.
    tell<pb::SseDrama>("chapter { id: 1101 }");
    EXPECT_EQ(CampaignData->allStars(), 18);

    show().turnToChapter(1100);
    Formation army;
    army.put(1, {10001, 50});
    sendArmy({.kind = WarTarget::Campaign, .fightPoint = first + 9}, 1, army);
    // The progress comes before the answer here. No battle scene is open yet, so only the pending
    // order keeps the ending back.
    note(first + 9, 3);
    pilot.wait(1);
    EXPECT_FALSE(DialogManager->find<Story>()) << "it hasn't been fought yet";
    fight(first + 9, 3);
    pilot.wait(1);
    ASSERT_TRUE(DialogManager->find<SceneBattle>());
    DialogManager->find<SceneBattle>()->close();
    pilot.wait(0.5f);
    EXPECT_TRUE(DialogManager->find<Story>());
}

TEST_F(CampaignTest, LeadsBackToTheNextFightFromBelow) {
    note(first, 3);
    CampaignWindow& window = show();
    ListPanel& list = *window.getContentView();
    list.reveal(list.count(), 0);
    const auto isInSight = [&] {
        const ListRow row = list.row(3);
        return row && row.root().screenFrame().top() <= list.screenFrame().top() + 1;
    };
    EXPECT_FALSE(isInSight());
    pilot.tap("continueFightBtn");
    pilot.wait(1);
    EXPECT_TRUE(isInSight()) << "with its name and its button";
    EXPECT_FALSE(list.row(8).get("ImageView").touchable()) << "that fight isn't open yet";
}

TEST_F(CampaignTest, AsksForEnergyBeforeTheArmy) {
    // One less than the 2 that the first fight needs.
    lord.mutable_energy()->set_energy(1);
    lord.mutable_energy()->set_updatetime(static_cast<int>(ServerTimeData->serverNowTimeS()));
    tell(lord.energy());
    auto& window = show();
    pilot.picture("campaign_tired");
    pilot.tap(window.getFirstWarBtn());
    pilot.wait(0.5f);
    EXPECT_FALSE(DialogManager->find<Army2War>());
    agree();
    EXPECT_EQ(asked("SceEnergyFill"), 1);
}

TEST_F(CampaignTest, TheGuideFindsTheFirstFightAndNothingElseReacts) {
    // Must be set before the window opens, because the window reads it while it fills its page and
    // when it has opened.
    Config->guideStep = GuideStep{2, 2};
    auto& window = open<CampaignWindow>();
    pilot.wait(0.5f);
    EXPECT_FALSE(pilot.sees("TextButton_tiaoguo"));
    pilot.tap("ImageView_duihuakuang");
    pilot.wait(0.5f);
    pilot.tap(&window.getContentView()->row(2).get("ImageView"));
    pilot.wait(0.5f);
    EXPECT_FALSE(pilot.sees("renwu_mingxi_putong"));
    pilot.tap(window.getFirstWarBtn());
    EXPECT_TRUE(DialogManager->find<Army2War>());
}

TEST_F(CampaignTest, ALockedChallengeTellsWhichLevelOpensIt) {
    lord.mutable_user()->set_level(11);
    tell(lord.user());
    open<FuBenWindow>();
    pilot.wait(0.5f);
    // Challenge::Arena is 3, which makes this the arena's picture. Level 11 is too low for it, so
    // a box opens instead of the arena.
    pilot.tap("ImageView_3");
    pilot.wait(0.5f);
    EXPECT_TRUE(AlertMsg->openBox());
}

}  // namespace
}  // namespace korvalt
