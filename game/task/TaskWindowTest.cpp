#include "game/task/TaskWindow.h"

#include <gmock/gmock.h>

#include "base/Language.h"
#include "game/task/TaskData.h"
#include "game/task/TaskManager.h"
#include "game/testing/LordTest.h"
#include "protocol/mission.pb.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TaskWindowTest : public OnAllScreens<LordTest> {
protected:
    TaskWindowTest() : OnAllScreens("tasks") {}

    void open(const std::vector<int>& missions) {
        auto& open = *lord.mutable_mission()->mutable_mission();
        open.Assign(missions.begin(), missions.end());
        tell(lord.mission());
        pilot.wait(0.6f);  // rows come and go
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, TaskWindowTest, allScreens(), screenName);

TEST_P(TaskWindowTest, ShowsWhatIsDoneAndWhereToGo) {
    open({209001, 210102, 203001, 204030, 101036, 102003, 103009, 301005});
    korvalt::open<TaskWindow>();
    picture("missions");
    pilot.tap("chakan_xinxi");
    picture("detail");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    open({201010});
    pilot.tap("chakan_xinxi");
    picture("castle");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    open({});
    picture("none");
}

class TaskRules : public LordTest {};

// The window offers nothing that the server refuses, and hides nothing that it would reward.
TEST_F(TaskRules, ClientAndServerAgreeWhatIsDone) {
    server::World world(static_cast<int>(ServerTimeData->serverNowTimeS()));
    server::Player& player = world.admit("1");
    world.attempt([&] { server::enrich(player); });
    world.pass(player.now() + 1);
    player.mutable_mission()->set_attackresmax(20);
    for (const Row mission : DBCManager->getAll("GrowMission")) {
        const int id = mission.integer("Id");
        player.mutable_mission()->clear_mission();
        player.mutable_mission()->add_mission(id);
        const server::Player before = player;
        lord = player;
        tell();
        pb::SceMissionComplete request;
        request.set_id(id);
        const auto answer = world.answer(player, request);
        const bool granted = dynamic_cast<const pb::SseMissionComplete&>(*answer).result() == 0;
        EXPECT_EQ(growthTaskIsComplete(mission).done, granted) << id << " " << getGrowTaskName(mission);
        player = before;
    }
}

}  // namespace
}  // namespace korvalt
