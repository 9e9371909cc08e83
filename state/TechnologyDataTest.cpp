/*
 * Checks how TechnologyData turns the server's messages into levels, running research and bonuses.
 * The fixture builds the messages and sends them through the test server, and the tests then read
 * the model back. An SseTechnology replaces all that was known, while an SseTechnologyUpdate
 * changes only what it names. Expected bonuses are read from the table's own rows, so they follow
 * the table.
 */
#include "state/TechnologyData.h"

#include "protocol/city.pb.h"
#include "protocol/technology.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

class TechnologyDataTest : public StateTest {
protected:
    TechnologyDataTest() { ServerTimeData->reset(1000); }

    void academy(int level) {
        pb::SseCity city;
        auto& academy = *city.add_construction();
        academy.set_id(7);
        academy.set_type(pb::SseCity::Academy);
        academy.set_level(level);
        server.send(city);
    }

    template <class Message>
    static void know(Message& message, Technology type, int level) {
        auto& entry = *message.add_tech();
        entry.set_type(static_cast<pb::SseTechnology::Type>(type));
        entry.set_level(level);
    }
    static void set(pb::SseTechnology::Action& action, Technology type, int time) {
        action.set_type(static_cast<int>(type));
        action.set_time(time);
    }
};

TEST_F(TechnologyDataTest, AnUnknownTechnologyCostsOnlyItself) {
    pb::SseTechnology all;
    know(all, Technology::March, 3);
    set(*all.add_action(), Technology::March, 1100);
    server.send(all);

    pb::SseTechnologyUpdate update;
    // What a newer server may send: a technology of type 99 at level 2.
    update.add_tech()->ParseFromString(std::string("\x08\x63\x10\x02", 4));
    know(update, Technology::March, 4);
    // March's action goes. Storage comes twice, and the later time, 1300, must win. ProduceFood
    // waits because its time is 0. That leaves two actions.
    update.add_actiondelete(static_cast<int>(Technology::March));
    set(*update.add_actionupdate(), Technology::Storage, 1200);
    set(*update.add_actionupdate(), Technology::ProduceFood, 0);
    set(*update.add_actionupdate(), Technology::Storage, 1300);
    std::vector<size_t> told;
    // Subscribed after the first message, so `told` gets one size for each of the two that follow:
    // 2 after the update, 0 after the empty message.
    const auto watching =
        TechnologyData->changed.subscribe([&] { told.push_back(TechnologyData->actions().size()); });
    server.send(update);
    EXPECT_EQ(TechnologyData->level(Technology::March), 4);
    EXPECT_EQ(TechnologyData->actions().find(static_cast<int>(Technology::Storage))->time, 1300);
    EXPECT_TRUE(TechnologyData->actions().find(static_cast<int>(Technology::ProduceFood))->waits());

    server.send(pb::SseTechnology());
    EXPECT_EQ(TechnologyData->level(Technology::March), 0);
    EXPECT_EQ(told, (std::vector<size_t>{2, 0}));
}

TEST_F(TechnologyDataTest, HelpsFromItsFirstLevelOn) {
    const Technology type = Technology::Architecture;
    academy(30);
    // Without a level there is no bonus, although row() already gives the row of level 1.
    EXPECT_EQ(TechnologyData->effect(type), 0);
    EXPECT_EQ(TechnologyData->buildingTime(3600), 3600);
    EXPECT_EQ(TechnologyData->row(type).integer("Level"), 1);

    pb::SseTechnology all;
    know(all, type, 5);
    server.send(all);
    const double percent = TechnologyData->row(type).number("Effect");
    EXPECT_GT(percent, 0);
    EXPECT_EQ(TechnologyData->effect(type), percent);
    // The bonus raises the speed and isn't taken off the time: 25 percent would make 2880 out of
    // 3600, not 2700.
    EXPECT_DOUBLE_EQ(TechnologyData->buildingTime(3600), 3600 / (1 + percent / 100));

    academy(0);
    EXPECT_FALSE(TechnologyData->unlocked(type));
    EXPECT_EQ(TechnologyData->effect(type), 0);
}

TEST_F(TechnologyDataTest, ListsThemInTheAcademysOrder) {
    const auto all = TechnologyData->all();
    ASSERT_EQ(all.size(), 18);
    for (size_t i = 1; i < all.size(); ++i)
        EXPECT_LE(TechnologyData->row(all[i - 1]).integer("Dis"), TechnologyData->row(all[i]).integer("Dis"));

    pb::SseTechnology message;
    // If the first technology counts as finished with no level told, 0 must keep it so; otherwise
    // level 20 must be its top.
    know(message, all[0], TechnologyData->isTopLevel(all[0]) ? 0 : 20);
    server.send(message);
    EXPECT_TRUE(TechnologyData->isTopLevel(all[0]));
}

}  // namespace
}  // namespace korvalt
