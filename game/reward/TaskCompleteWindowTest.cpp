/*
 * Counts the calls of onClose to see that each way of closing reports exactly once.
 */
#include "game/reward/TaskCompleteWindow.h"

#include "base/DBCManager.h"
#include "game/testing/LordTest.h"

namespace korvalt {
namespace {

using TaskCompleteWindowTest = LordTest;

TEST_F(TaskCompleteWindowTest, ClosesByItselfOrAtATapAndSaysSoOnce) {
    int closed = 0;
    const auto show = [&](const std::vector<Reward>& rewards) {
        TaskCompleteWindow::tellRewards(rewards, [&] { ++closed; });
        pilot.wait(0.8f);
    };
    show(rewardsOf(DBCManager->get("Chapter", 1100)));
    EXPECT_TRUE(pilot.sees("icon4"));
    pilot.tap(engine::Vec2{320, 900});
    // Outlasts the window's own 3 seconds, so a late timer would be counted too.
    pilot.wait(3);
    EXPECT_EQ(closed, 1);

    std::vector<Reward> many(6, {RewardType::Gem, "", 5});
    // Six are cut to four, so icon4 is the last and the window stays 3 seconds.
    show(many);
    EXPECT_TRUE(pilot.sees("icon4"));
    many.resize(1);
    pilot.wait(5);
    EXPECT_EQ(closed, 2);

    show(many);
    EXPECT_TRUE(pilot.sees("icon1"));
    EXPECT_FALSE(pilot.sees("icon2"));
    // No function is given, so the count rises only by the window before.
    TaskCompleteWindow::tellRewards({});
    pilot.wait(2);
    EXPECT_EQ(closed, 3);
    EXPECT_FALSE(DialogManager->find<TaskCompleteWindow>());
}

}  // namespace
}  // namespace korvalt
