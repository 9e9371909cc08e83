/*
 * Plays the server to the task window: it tells lists of missions and answers, then checks what
 * the rows show, which mission a tap asks for and where a tap leads. The picture tests run once
 * for each entry of allScreens(), while the rule tests enter the game and look at server.said,
 * asked() and Config->scene. Both fixtures have an open() of their own that hides korvalt::open,
 * so windows are opened by the qualified name. The last test compares missionState() with the
 * answers of a server::World.
 */
#include "game/task/TaskWindow.h"

#include <gmock/gmock.h>

#include "base/Language.h"
#include "game/city/CityResource.h"
#include "game/main/MainScreen.h"
#include "game/task/TaskData.h"
#include "game/task/TaskManager.h"
#include "game/testing/LordTest.h"
#include "protocol/mission.pb.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TaskWindowTest : public OnAllScreens<LordTest> {
protected:
    TaskWindowTest() : OnAllScreens("tasks") {}

    // Assign() replaces the whole list, so missions of an earlier call are gone and an empty
    // vector leaves none. Only the mission part of the lord is sent.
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
    picture("missions",
            "Quarries: 5 of level 30 Build and upgrade them outside the walls. 0/5 Go there Icon_Sawmill "
            "hint Sawmills: 1 of level 1 Build and upgrade them outside the walls. Ready Collect … Train "
            "200: Bowman … Trained: 0 Go there 2 Main quests (on)");
    pilot.tap("chakan_xinxi");
    picture("detail", "Trained: 0 Reward gold_small Gold 3000 wood_small Wood 3000");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    // The window is still open, so this also checks that its rows follow a list that changes under
    // them.
    open({201010});
    pilot.tap("chakan_xinxi");
    picture("castle", "Ready Reward stone_small Stone 19K gold_small Gold 19K gem_small Gems 10");
    pilot.tap("closeBtn");
    pilot.wait(0.5f);
    open({});
    picture("none", "All quests are done");
}

class TaskRules : public LordTest {
protected:
    TaskRules() { enter(); }

    // Sends a message of its own and leaves lord.mission() as it was. Unlike the helper above it
    // doesn't wait, so a test must let time pass before it looks at the rows.
    void open(std::initializer_list<int> missions) {
        pb::SseMission told;
        told.mutable_mission()->Assign(missions.begin(), missions.end());
        tell(told);
    }
    // Result 0 grants the reward; another value, such as 200, refuses it.
    void answer(int result, int mission) {
        pb::SseMissionComplete answer;
        answer.set_result(result);
        answer.set_id(mission);
        tell(answer);
    }
};

TEST_F(TaskRules, ARefusedMissionCanBeCollectedAgain) {
    open({209001, 201002});
    auto& window = korvalt::open<TaskWindow>();
    pilot.wait(1);
    // Asks the window anew at each use, because the rows, and with them the last button, can
    // change between two steps.
    const auto button = [&] { return window.getLastCollectBtn(); };
    pilot.tap(button());
    EXPECT_FALSE(button()->enabled()) << "until the answer has come";
    answer(200, 209001);
    pilot.wait(1);
    EXPECT_TRUE(button()->enabled());
    pilot.tap(button());
    EXPECT_EQ(asked("SceMissionComplete"), 2);

    // Now the same mission is granted, and the reward appears in "renwujiangli".
    answer(0, 209001);
    pilot.wait(0.1f);
    EXPECT_TRUE(pilot.sees("renwujiangli"));
    // The next list arrives while the reward is still seen. The window holds it back, so the last
    // button is still the disabled one of 209001.
    open({201002, 209002});
    EXPECT_FALSE(button()->enabled()) << "the list changes only after the reward was shown";
    // A tap before this point would meet the old button. Afterwards the new list is shown, and the
    // tap asks for 201002, although 209002 is in the list too.
    ASSERT_TRUE(pilot.until([&] { return !pilot.sees("renwujiangli"); }));
    pilot.wait(1);
    pilot.tap(button());
    EXPECT_EQ(server.said, "id: 201002") << "the first mission of the last group is collected";
}

TEST_F(TaskRules, ShowsAtOnceWhatCanBeCollected) {
    open({209001, 201002, 201010, 203030, 204030, 205030, 101036, 102014, 103009});
    auto& window = korvalt::open<TaskWindow>();
    pilot.wait(1);
    // Stops the test here if there is no button, since the next step taps it.
    ASSERT_TRUE(window.getLastCollectBtn()) << "it is the lowest row";
    pilot.tap(window.getLastCollectBtn());
    EXPECT_EQ(server.said, "id: 209001");
}

TEST_F(TaskRules, OpensWithTheTitleAboveTheFirstMission) {
    open({209001, 203030, 204030, 205030, 206030, 201010});
    const auto& window = korvalt::open<TaskWindow>();
    pilot.wait(1);
    // The list is the last child of the scroll view. The cast to a reference throws if that child
    // is something else, so a changed layout can't pass unnoticed.
    const auto& list = dynamic_cast<ListPanel&>(*window.get("ScrollView_xunlian").children().back());
    EXPECT_EQ(list.row(2).textOf("jindu"), phrase("KV_HAS_COMPLETED"));
    // An offset of 0 means that the list hasn't scrolled down to the mission and past its title.
    EXPECT_EQ(list.offset().y, 0);
}

TEST_F(TaskRules, GoesToWhereThePlayerCanWorkOnIt) {
    struct Case {
        int mission;
        SceneKind scene;
        const char* window;
    };
    for (const auto& [mission, scene, window] :
         {Case{206030, SceneKind::Resource, ""}, Case{102014, SceneKind::World, ""},
          Case{210103, SceneKind::City, "d_xunlian_bingying"}, Case{101036, SceneKind::City, "task_UI"}}) {
        // The case before may have ended elsewhere: 206030 leads to the resource scene, and 102014
        // must not start from there.
        Ui->toCity();
        open({mission});
        korvalt::open<TaskWindow>();
        pilot.wait(1);
        pilot.tap("btnGo");
        pilot.wait(1.5f);
        EXPECT_EQ(Config->scene, scene) << mission;
        EXPECT_FALSE(DialogManager->find<TaskWindow>()) << mission;
        // Only a case that ends among the resource plots has this layer; the others skip the
        // check.
        if (const CityResource* land = CityResource::getResourceLayer()) {
            const CityPlot* first = land->plot(101);
            ASSERT_TRUE(first);
            EXPECT_TRUE(land->screenFrame().contains(first->screenFrame().centre())) << "a farm is seen";
        }
        if (*window) {
            EXPECT_TRUE(pilot.sees(window)) << mission;
        }
        if (pilot.sees("d_xunlian_bingying")) {
            pilot.tap("Button_fanhui");
            EXPECT_TRUE(DialogManager->find<TaskWindow>()) << "going back leads to the tasks again";
        }
        // Going back has opened the tasks again in one case, and another leaves "task_UI" open.
        // Neither may be there when the next case begins.
        DialogManager->closeAll(true);
    }
}

// The window must not offer a reward that the server refuses, nor hide one that it would grant.
TEST_F(TaskRules, ClientAndServerAgreeWhatIsDone) {
    // A server of its own at the client's present time, with a player enriched in the same way as
    // the lord of LordTest.
    server::World world(static_cast<int>(ServerTimeData->serverNowTimeS()));
    server::Player& player = world.admit("1");
    world.attempt([&] { server::enrich(player); });
    world.pass(player.now() + 1);
    player.mutable_mission()->set_attackresmax(20);
    for (const Row mission : DBCManager->getAll("GrowMission")) {
        const int id = mission.integer("Id");
        // The player has one mission at a time, so the answer can't depend on the others.
        player.mutable_mission()->clear_mission();
        player.mutable_mission()->add_mission(id);
        // A granted request changes the player. The copy is put back at the end of each round, so
        // that one reward doesn't help to fulfil the next mission.
        const server::Player before = player;
        // The client gets its copy before the request is answered, so missionState() judges the
        // same state that the server judged.
        lord = player;
        tell();
        pb::SceMissionComplete request;
        request.set_id(id);
        const auto answer = world.answer(player, request);
        const bool granted = dynamic_cast<const pb::SseMissionComplete&>(*answer).result() == 0;
        EXPECT_EQ(missionState(mission).done, granted) << id << " " << missionName(mission);
        player = before;
    }
}

}  // namespace
}  // namespace korvalt
