/*
 * Sends made-up server messages to the city model and checks what it then reports. Most tests
 * begin with the sample from city(), then send a second whole city, which replaces everything, or
 * an update, which changes only what it names. Later tests lean on the order of sends, since the
 * model keeps its state between the messages of one test. Beside the model, the helpers that price
 * training and describe levels are tested against the game's own tables.
 */
#include "state/CityData.h"

#include "base/Language.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "state/Requirements.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

class CityDataTest : public StateTest {
protected:
    // The sample's work ends at 1061, so with this clock 61 seconds of it are left.
    CityDataTest() { ServerTimeData->reset(1000); }

    // A template, so that the same helper fills the lists of a whole city and those of an update.
    template <class List>
    static void add(List& list, int id, pb::SseCity::Type type, int level) {
        auto& entry = *list.Add();
        entry.set_id(id);
        entry.set_type(type);
        entry.set_level(level);
    }
    template <class List>
    static void addAction(List& list, int id, int time) {
        auto& action = *list.Add();
        action.set_id(id);
        action.set_time(time);
    }

    // The second farm stands deliberately above the castle, 7 against 5: it shows that level()
    // takes the highest field, and that a field may not outgrow the castle.
    static pb::SseCity city() {
        pb::SseCity city;
        add(*city.mutable_construction(), 1, pb::SseCity::Castle, 5);
        add(*city.mutable_construction(), 3, pb::SseCity::Barrack1, 5);
        add(*city.mutable_construction(), 101, pb::SseCity::Farm, 2);
        add(*city.mutable_construction(), 102, pb::SseCity::Farm, 7);
        addAction(*city.mutable_action(), 1, 1061);
        city.set_buildnum(2);
        return city;
    }

    // The ids in the order in which the queue gives them, so that tests can check the order as
    // well.
    std::vector<int> actions() const {
        std::vector<int> ids;
        for (const TimedAction& action : CityData->actions()) ids.push_back(action.id);
        return ids;
    }
};

TEST_F(CityDataTest, TheWholeCityReplacesTheLast) {
    server.send(city());
    EXPECT_EQ(CityData->level(Building::Castle), 5);
    EXPECT_EQ(CityData->level(Building::Farm), 7);
    // Of the farms at levels 2 and 7 only the second reaches 3.
    EXPECT_EQ(CityData->count(Building::Farm, 3), 1);
    EXPECT_EQ(CityData->queues(), 2);

    // A field was demolished and the work ended while the player was away.
    pb::SseCity later;
    add(*later.mutable_construction(), 1, pb::SseCity::Castle, 6);
    int finished = 0;
    // The castle rises from 5 to 6 here, but a whole city only states how things are, so nothing
    // may be announced as finished.
    const auto watching = CityData->finished.subscribe([&](const Construction&) { ++finished; });
    server.send(later);
    EXPECT_EQ(CityData->level(Building::Castle), 6);
    EXPECT_EQ(CityData->count(Building::Farm), 0);
    EXPECT_TRUE(CityData->actions().empty());
    EXPECT_EQ(finished, 0);
}

// One message mixes new levels, deletions, actions and the queue count. Listeners must find all of
// it applied at the first signal, and hear of each finished building only after that.
TEST_F(CityDataTest, AnUpdateIsWholeBeforeItIsTold) {
    server.send(city());
    pb::SseCityUpdate update;
    add(*update.mutable_constructionupdate(), 1, pb::SseCity::Castle, 6);
    add(*update.mutable_constructionupdate(), 3, pb::SseCity::Barrack1, 5);  // as it was
    add(*update.mutable_constructionupdate(), 201, pb::SseCity::Mine, 0);    // begun
    add(*update.mutable_constructionupdate(), 103, pb::SseCity::Farm, 1);
    update.add_constructiondelete(102);
    update.add_constructiondelete(1);  // only fields can be demolished
    // 201 comes twice: the later time wins, yet it keeps its place before 3, though 1300 is after
    // 1200. 101 is both updated and deleted in this message, and the deletion has the last word.
    addAction(*update.mutable_actionupdate(), 201, 1100);
    addAction(*update.mutable_actionupdate(), 3, 1200);
    addAction(*update.mutable_actionupdate(), 201, 1300);
    addAction(*update.mutable_actionupdate(), 101, 1300);
    update.add_actiondelete(1);
    update.add_actiondelete(101);
    update.set_buildnum(3);

    std::vector<std::string> told;
    const auto changed = CityData->changed.subscribe([&] {
        told.push_back("changed");
        // Checked inside the listener, since looking after send() wouldn't show whether the signal
        // came too early.
        EXPECT_EQ(actions(), (std::vector{201, 3}));
        EXPECT_EQ(CityData->queues(), 3);
        EXPECT_EQ(CityData->at(102).type, Building::None);
    });
    const auto finished = CityData->finished.subscribe([&](const Construction& construction) {
        told.push_back(std::string(nameOf(construction.type)) + std::to_string(construction.level));
    });
    server.send(update);
    // The barracks stayed at 5 and the mine is at 0, so neither counts as finished. The castle is
    // told although its deletion was asked for.
    EXPECT_EQ(told, (std::vector<std::string>{"changed", "Castle6", "Farm1"}));
    EXPECT_EQ(CityData->actions().find(201)->time, 1300);
}

TEST_F(CityDataTest, LeavesOutWhatCantBe) {
    pb::SseCity city;
    city.add_construction()->set_id(4);                             // of a type that isn't known
    add(*city.mutable_construction(), 3, pb::SseCity::Castle, 30);  // in the barracks' place
    add(*city.mutable_construction(), 7, pb::SseCity::Farm, 1);     // inside the walls
    add(*city.mutable_construction(), 6, pb::SseCity::Forge, -1);
    add(*city.mutable_construction(), 1, pb::SseCity::Castle, 2);
    server.send(city);
    // If the castle of level 30 were accepted at plot 3, the highest level would be 30 and not 2.
    EXPECT_EQ(CityData->level(Building::Castle), 2);
    for (const int id : {3, 4, 6, 7}) EXPECT_EQ(CityData->at(id).level, 0) << id;
}

TEST_F(CityDataTest, PricesTheTimeThatIsLeft) {
    server.send(city());
    // Each minute that has begun counts: 61 seconds cost 2 gems, 60 seconds and 1 second cost 1.
    // Once the end is reached the price is 0 and doesn't fall below it, however late it is.
    const std::pair<int, int> cases[] = {{1000, 2}, {1001, 1}, {1060, 1}, {1061, 0}, {2000, 0}};
    for (const auto& [now, gems] : cases) {
        ServerTimeData->reset(now);
        EXPECT_EQ(CityData->actions().find(1)->speedUpPrice(GameDataSpeed::buildcost), gems) << now;
    }
}

TEST_F(CityDataTest, KnowsWhatCanBeUpgraded) {
    server.send(city());
    EXPECT_FALSE(CityData->canUpgrade(101)) << "without resources";
    pb::SseResource resources;
    for (int type = 1; type <= 5; ++type) {
        auto& resource = *resources.add_res();
        resource.set_type(static_cast<pb::SseResource::Type>(type));
        // So much of each kind that costs no longer decide, and the checks that follow turn on
        // levels.
        resource.set_base(1'000'000'000);
    }
    server.send(resources);
    EXPECT_TRUE(CityData->canUpgrade(101));
    EXPECT_FALSE(CityData->canUpgrade(102)) << "a farm above the castle";
    pb::SseCityUpdate barracks;
    add(*barracks.mutable_constructionupdate(), 3, pb::SseCity::Barrack1, 3);
    server.send(barracks);
    EXPECT_FALSE(CityData->canUpgrade(1)) << "barracks too low for it";
    // The message still holds the first barracks at level 3, so both are sent. The higher of 3 and
    // 4 counts, which is enough for the castle.
    add(*barracks.mutable_constructionupdate(), 4, pb::SseCity::Barrack2, 4);
    server.send(barracks);
    EXPECT_TRUE(CityData->canUpgrade(1)) << "either barracks will do";

    EXPECT_TRUE(CityData->unlocked(Building::Farm));
    EXPECT_FALSE(CityData->unlocked(Building::Depot2));

    pb::SseCityUpdate update;
    add(*update.mutable_constructionupdate(), 102, pb::SseCity::Farm, topLevel(Building::Farm));
    server.send(update);
    EXPECT_TRUE(CityData->isTopLevel(102));
    EXPECT_FALSE(CityData->canUpgrade(102));
    EXPECT_FALSE(CityData->isTopLevel(104)) << "an empty plot";
}

// With no soldiers chosen, the price of one is shown instead of zero. Beyond that the amounts grow
// in step with the count.
TEST_F(CityDataTest, OneIsPricedWhileNoneAreChosen) {
    const Row soldier = DBCManager->get("Soilder", 10001);
    const auto costs = [&](int count) {
        std::int64_t sum = 0;
        // Required levels are left out, since they aren't amounts that are paid.
        for (const Requirement& need : requirementsOf(soldier, "Train", count))
            if (!need.isLevel) sum += need.needed;
        return sum;
    };
    // Without this, the two comparisons below would also hold if the table gave no costs at all.
    EXPECT_GT(costs(1), 0);
    EXPECT_EQ(costs(0), costs(1));
    EXPECT_EQ(costs(30), 30 * costs(1));
}

TEST_F(CityDataTest, DescribesLevelsThatTheTablesLack) {
    for (const Building type : {Building::Castle, Building::Farm, Building::Depot}) {
        // Level 1000 is far beyond the tables and must read like the top level, with no brace left
        // over in the text.
        const std::string text = description(type, 1000);
        EXPECT_EQ(text, description(type, topLevel(type)));
        EXPECT_EQ(text.find('{'), text.npos) << text;
    }
}

TEST_F(CityDataTest, ListsTheLowestFirstThenTheWeightiest) {
    pb::SseCity city;
    add(*city.mutable_construction(), 101, pb::SseCity::Farm, 3);
    add(*city.mutable_construction(), 3, pb::SseCity::Barrack1, 3);
    add(*city.mutable_construction(), 1, pb::SseCity::Castle, 3);
    add(*city.mutable_construction(), 102, pb::SseCity::Farm, 2);
    add(*city.mutable_construction(), 103, pb::SseCity::Farm, 0);
    add(*city.mutable_construction(), 9, pb::SseCity::Depot2, 2);  // the castle is still too low for it
    server.send(city);
    std::vector<int> ids;
    for (const Construction& construction : CityData->built()) ids.push_back(construction.id);
    // Level 2 comes first with farm 102. Within level 3 the order is castle, barracks, farm. Farm
    // 103 is missing because level 0 isn't built yet, and depot 9 because it is still locked.
    EXPECT_EQ(ids, (std::vector{102, 1, 3, 101}));
}

}  // namespace
}  // namespace korvalt
