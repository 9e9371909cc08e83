/*
 * Runs the task model and missionState() against messages from a pretended server. The helpers of
 * the fixture send what the server would tell about tasks, buildings and soldiers, and the tests
 * read the model or the numbers sent as uiTaskShowNum. Counts are put off, so a test has to step
 * the stage before it can expect a number; missionState() can be asked at once.
 */
#include "game/task/TaskData.h"

#include <gmock/gmock.h>

#include "base/Language.h"
#include "game/task/TaskManager.h"
#include "game/testing/GameTest.h"
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/mission.pb.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TaskDataTest : public GameTest {
protected:
    // Replaces all the tasks told before, as load() does, so each call has to name every mission
    // that shall stay open.
    void open(const std::vector<int>& missions, int affair = 0, int progress = 0) {
        pb::SseMission told;
        for (const int id : missions) told.add_mission(id);
        told.set_curaffairid(affair);
        told.set_curaffairprogress(progress);
        server.send(told);
    }
    // The id tells buildings apart, not the type: two sawmills need two ids, and a second call
    // with the same id changes the level of the first building.
    void build(int id, int type, int level) {
        pb::SseCityUpdate update;
        auto& construction = *update.add_constructionupdate();
        construction.set_id(id);
        construction.set_type(static_cast<pb::SseCity::Type>(type));
        construction.set_level(level);
        server.send(update);
    }
    void train(int soldier, int number) {
        pb::SseSoilderUpdate update;
        auto& trained = *update.add_called();
        trained.set_index(soldier);
        trained.set_num(number);
        server.send(update);
    }
    static MissionState stateOf(int mission) { return missionState(DBCManager->get("GrowMission", mission)); }
};

TEST_F(TaskDataTest, CountsOnceAStepWhateverComes) {
    std::vector<int> told;
    const auto watching = Config->dispather.watch(uiTaskShowNum, [&](int done) { told.push_back(done); });
    open({209001, 210101, 201001}, 102, 1);
    // One building and twenty soldier messages arrive within a single step. They must lead to one
    // number, sent only when the stage steps.
    build(3, 3, 1);
    for (int i = 1; i <= 20; ++i) train(10001, i);
    EXPECT_THAT(told, IsEmpty());
    engine::stage().step();
    EXPECT_THAT(told, ElementsAre(2)) << "barracks and soldiers";
    // A further step without news must add no number; the next expectation would show it.
    engine::stage().step();
    // 209001 is no longer open while the barracks have level 1, which is how isRewarded() knows it
    // below. The affair moves from 1 to 2 and is now done.
    open({201001}, 102, 2);
    engine::stage().step();
    EXPECT_THAT(told, ElementsAre(2, 1)) << "the affair";
    EXPECT_TRUE(TaskData->isRewarded(209001));
    // This arranges a count that is still waiting when restoreOriginal() is called, so the step
    // after it proves that the count was dropped. The affair counts as accepted by its id alone.
    open({}, 999);
    EXPECT_TRUE(TaskData->hasAcceptedAffair());
    modules.restoreOriginal();
    engine::stage().step();
    EXPECT_THAT(told, ElementsAre(2, 1)) << "the next login begins afresh";
    EXPECT_FALSE(TaskData->isRewarded(209001)) << "nothing is known of the barracks";
}

TEST_F(TaskDataTest, GroupsTheMissionsInTheOrderOfTheServer) {
    open({209001, 101001, 999999, 210101, 102001});
    std::vector<std::vector<int>> ids;
    for (const auto& group : TaskData->missionGroups()) {
        ids.push_back({group.id});
        for (const Row& mission : group.missions) ids.back().push_back(mission.integer("Id"));
    }
    // Each list begins with the id of its group. Group 2 comes first because 209001 does, and
    // 999999 is missing because it has no row.
    EXPECT_THAT(ids, ElementsAre(ElementsAre(2, 209001, 210101), ElementsAre(1, 101001, 102001)));
}

TEST_F(TaskDataTest, TellsHowFarTheyAre) {
    EXPECT_EQ(stateOf(209005).progress, phrase("KV_Locked"));
    // The first barracks stay one level short, so only the second can fulfil the mission.
    build(3, 3, 4);
    build(4, 4, 5);
    MissionState state = stateOf(209005);
    EXPECT_TRUE(state.done) << "the second barracks have reached the level";
    EXPECT_EQ(state.progress, phrase("KV_LEVEL0", 5));
    EXPECT_EQ(state.place.target.building, 4);

    // Two sawmills of level 2.
    EXPECT_EQ(stateOf(203002).progress, phrase("KV_UN_BUILD"));
    build(201, 201, 2);
    build(202, 201, 1);
    state = stateOf(203002);
    EXPECT_FALSE(state.done);
    EXPECT_EQ(state.progress, phrase("KV_COUNT_DESC", 1, 2));
    // A level above the one asked for counts as well: levels 2 and 3 make two sawmills of level 2.
    build(202, 201, 3);
    EXPECT_TRUE(stateOf(203002).done);

    // The server tells production by the second, so an hour's amount is a little short.
    pb::SseResource resources;
    auto& wood = *resources.add_res();
    wood.set_type(pb::SseResource::WOOD);
    // 5277 times 3600 is 18,997,200, just below 19 million. The mission must still count as done.
    wood.set_fspeed(5277);
    server.send(resources);
    EXPECT_TRUE(stateOf(301001).done) << "1900 an hour";

    // The highest level of prestige has no next one to tell of.
    const int top = DBCManager->getAll("Prestige").back().integer("Level");
    pb::SseUserData lord;
    lord.set_honorlevel(top);
    server.send(lord);
    state = stateOf(103000 + top - 1);
    EXPECT_TRUE(state.done);
    EXPECT_EQ(state.progress, "");
}

}  // namespace
}  // namespace korvalt
