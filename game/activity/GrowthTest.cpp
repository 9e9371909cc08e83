/*
 * Tests the gift of a general, the treasures window, the growth plan and the first deeds. The
 * helpers play the server, sending a message with the given figures; the tests then check the
 * windows and the models against them. The tests don't confirm an order by itself but tell the new
 * state, as the server would after it.
 */
#include "game/activity/ActivitiesManager.h"
#include "game/activity/FirstDeeds/ActivityLimitWarData.h"
#include "game/activity/FirstGeneral/FirstGeneralData.h"
#include "game/activity/GrowthPlan/NewPlayerGrowModel.h"
#include "game/main/MainScreen.h"
#include "game/testing/ActivityTest.h"
#include "protocol/activity.pb.h"
#include "protocol/session.pb.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// What helps new lords to grow.
class GrowthTest : public OnAllScreens<ActivityTest> {
protected:
    GrowthTest() : OnAllScreens("growth") { enter(); }

    void tellGift(bool earned, bool taken) {
        pb::SseActivityFirstRecruitH gift;
        gift.set_firstrecruitflag(earned);
        gift.set_takeflag(taken);
        tell(gift);
    }
    // Takes the ids of the next steps, not the lord's level and power as tellLord() does.
    void tellPlan(int level, int power) {
        pb::SseNewUserGrow plan;
        plan.set_expire(in(40 * day));
        plan.set_levelid(level);
        plan.set_powerid(power);
        tell(plan);
    }
    void tellDeeds(std::vector<int> taken, std::vector<int> done) {
        pb::SseNewUserMission deeds;
        deeds.set_expiretime(in(3 * day));
        deeds.mutable_awarded()->Add(taken.begin(), taken.end());
        deeds.mutable_canaward()->Add(done.begin(), done.end());
        tell(deeds);
    }
    // Changes the lord that the test keeps and sends him, without a message about the plan.
    void tellLord(int level, int power) {
        lord.mutable_user()->set_level(level);
        lord.mutable_user()->set_power(power);
        tell(lord.user());
    }
    static int in(int seconds) { return static_cast<int>(ServerTimeData->serverNowTimeS()) + seconds; }

    static constexpr int day = 86'400;
};

INSTANTIATE_TEST_SUITE_P(Screens, GrowthTest, allScreens(), screenName);

TEST_P(GrowthTest, GiveAGeneral) {
    tellGift(false, false);
    const auto& window = *openWindow("GiveGeneral");
    picture("gift_ahead",
            "pinzhis Linnet Vale … More soldiers in each squad +60 … Time left: 14d 0h 0m Tavern Welcome her "
            "(grey)");
    EXPECT_EQ(window.textOf("meilin/LabelAtlas"), "+60");
    EXPECT_ANY_THROW(pilot.tap("TextButton")) << "not earned yet";
    tellGift(true, false);
    EXPECT_TRUE(FirstGeneralData->isFlash());
    picture("gift", "Tavern Welcome her A Song");
    pilot.tap("TextButton");
    // The order from the tap is still out, so a second is refused.
    EXPECT_FALSE(FirstGeneralData->take()) << "twice";
    tellGift(true, true);
    EXPECT_FALSE(FirstGeneralData->isFlash());
    picture("gift_taken", "yes Collected");
}

TEST_P(GrowthTest, LeadToTheTreasuresOfTheWorld) {
    beOnDay(2);
    openWindow("WorldEquipWindow");
    picture("treasures", "zb_10001 zb_20002 zb_30003 zb_40004 Time left: 6d 0h 0m");
}

TEST_P(GrowthTest, ClimbTheLadders) {
    // Level 9 falls short of step 3, which needs 10, and the power falls short too, so nothing is
    // ready.
    tellLord(9, 16'234);
    tellPlan(3, 13);
    EXPECT_FALSE(NewPlayerGrowModel->isFlash());
    auto& window = static_cast<BaseWindow&>(*openWindow("NewPlayerGrow"));
    picture("level_ahead",
            "2 Level 8 yes Collected … 3 Level 10 Keep growing zhaomuka_2 x1 item_16001 x1 90% 9/10 Not yet "
            "4 Level 12 Comes later");
    tellLord(10, 16'234);
    EXPECT_TRUE(ActivitiesManager->isFlash()) << "though the plan is the same";
    pilot.wait(1);
    DialogManager->topDialog()->close();  // it celebrates the new level
    pilot.wait(1);
    picture("level_ready",
            "3 Level 10 Well done! … 100% 10/10 Collect 4 Level 12 Comes later … 1 Level (on)");
    pilot.tap("btnGetReward");
    EXPECT_EQ(asked("SceNewUserGrowTake"), 1);
    // Moves the power ladder alone; the level ladder stays at step 3.
    tellPlan(3, 14);
    EXPECT_EQ(NewPlayerGrowModel->openStep(GrowthPlan::Level).integer("Id"), 3)
        << "only the server moves it on";
    // Step 4 needs level 12, and the lord has 10.
    tellPlan(4, 13);
    EXPECT_FALSE(NewPlayerGrowModel->isFlash());
    // Steps 1 to 3 need levels 5, 8 and 10: all are reached, but only the first can be collected
    // now.
    tellPlan(1, 13);
    picture("level_waits", "2 Level 8 Waits for the one above … 1 Level 5 Well done! … 3 Level (on)");
    tellPlan(8, 13);
    picture("level_late",
            "7 Level 25 yes Collected … 8 Level 30 Keep growing gem x100 zb_30005 x1 33% 10/30 Not yet");
    // The Level ladder ends with step 8, so id 9 means that all are taken, and the last step stays
    // open in the list.
    tellPlan(9, 13);
    picture("level_done", "8 Level 30 Well done! … yes Collected Level (on)");
    tellPlan(9, 15);
    window.changeTabWithIndex(2);
    picture("power",
            "4 Power 34,000 yes Collected … 5 Power 57,000 Keep growing bing_10003 x200 28% 16,234/57,000 "
            "Not yet");
    tellLord(10, 10'000'000);
    // Step 15 is next, so 16 stays ahead although the power is enough.
    EXPECT_EQ(NewPlayerGrowModel->goal(DBCManager->get("NewPlayerGrow", 16)), Goal::Ahead)
        << "one after the other";
    // Steps 15 to 18 are reached and not taken.
    EXPECT_EQ(NewPlayerGrowModel->waiting(GrowthPlan::Power), 4);
    // The open step goes from number 5 to 8, so the list scrolls there; the wait is longer than
    // the half second this takes.
    tellPlan(9, 18);
    pilot.wait(1);
    pilot.tap("btnGetReward");  // the list has followed
    // One order for the level and one for the power: the first doesn't block the second.
    EXPECT_EQ(asked("SceNewUserGrowTake"), 2);
}

TEST_P(GrowthTest, PayForFirstDeeds) {
    tellDeeds({1, 2, 4}, {3, 6});
    EXPECT_TRUE(ActivitiesManager->isFlash());
    openWindow("ActivityLimitWarWindow");
    picture("deeds",
            "12% 35/300 Earned: 35 Still to earn: 265 … deed_soldiers Train 300 soldiers gem_small 15 "
            "Collect … Castle level 8 gem_small 20 Not yet");
    EXPECT_TRUE(ActivityLimitWarData->take(3));
    EXPECT_FALSE(ActivityLimitWarData->take(3)) << "twice";
    EXPECT_TRUE(ActivityLimitWarData->take(6)) << "another one";
    tellDeeds({1, 2, 3, 4, 6}, {});
    EXPECT_FALSE(ActivityLimitWarData->isFlash());
    // Deeds 1, 2 and 4 brought 35 gems, and 3 and 6 bring 35 more.
    EXPECT_EQ(ActivityLimitWarData->collectedGems(), 70);
}

}  // namespace
}  // namespace korvalt
