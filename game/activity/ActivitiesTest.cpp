/*
 * Tests how untaken recruiting rewards call the player, and how their window shows them.
 * tellRecruits() plays the server's part and beOnDay() moves the calendar, so the same progress
 * can be tried during the activity and after it.
 */
#include "game/activity/ActivitiesManager.h"
#include "game/activity/NoticeWindow.h"
#include "game/activity/RecruitTasks/ActivityRecruitGeneralData.h"
#include "game/testing/ActivityTest.h"
#include "protocol/activity.pb.h"
#include "protocol/session.pb.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

class ActivitiesTest : public OnAllScreens<ActivityTest> {
protected:
    ActivitiesTest() : OnAllScreens("activities") {}

    // All five tasks get the same progress, and those with ids up to `taken` count as collected: 2
    // marks tasks 1 and 2.
    void tellRecruits(int count, int taken = 0) {
        pb::SseActivityRecruit tasks;
        tasks.set_date(ServerTimeData->dateNow());
        for (int id = 1; id <= 5; ++id) {
            auto& task = *tasks.add_task();
            task.set_id(id);
            task.set_progress(count);
            task.set_take(id <= taken);
        }
        tell(tasks);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, ActivitiesTest, allScreens(), screenName);

TEST_P(ActivitiesTest, CallThePlayerWhileSomethingWaits) {
    enter();
    beOnDay(3);
    // Four recruits reach the goals of 1 and 3, and neither reward has been taken.
    tellRecruits(4);
    EXPECT_TRUE(ActivitiesManager->isFlash());
    open<NoticeWindow>();
    picture("list",
            "act_recruit Open Tavern More generals in a day bring more gifts. View jiangguang_8 act_vippack");
    pilot.tap("btnReward");  // the highest id comes first
    // Both reached goals are taken now, and the next one needs 6, so nothing waits.
    tellRecruits(4, 2);
    EXPECT_FALSE(ActivitiesManager->isFlash());
    beOnDay(25);
    // Rewards are left untaken again, so only the end of the activity can silence the call.
    tellRecruits(4);
    EXPECT_FALSE(ActivitiesManager->isFlash()) << "it is over";
}

TEST_P(ActivitiesTest, RewardRecruits) {
    beOnDay(3);
    // One taken of four recruits puts all three states into one picture: collected, ready and not
    // yet reached.
    tellRecruits(4, 1);
    openWindow("ActivityRecruitGeneralWindow");
    picture("recruits",
            "Time left: 4d 0h 0m Tavern zhaomuka_1 x1 Recruit 1 today Recruited: 1/1 yes Collected "
            "dijijingyandan x3 Recruit 3 today Recruited: 3/3 Collect zhaomuka_2 x1 Recruit 6 today "
            "Recruited: 4/6 Not yet");
    // Holds when either call returns false, so it fails only if both takes are accepted.
    EXPECT_FALSE(ActivityRecruitGeneralData->take(2) && ActivityRecruitGeneralData->take(2)) << "twice";
}

}  // namespace
}  // namespace korvalt
