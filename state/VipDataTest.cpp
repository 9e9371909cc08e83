/*
 * Checks with a fake server whether a queue is free or what the player is told instead, and when a
 * rise of the VIP level is announced. Both tests feed levels through tellVip(), and the first sets
 * the builders through tellCity(). The rows of its table share one connection, so each sends its
 * own level and city and closes its box before the next one starts.
 */
#include "state/VipData.h"

#include <climits>

#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "protocol/technology.pb.h"
#include "state/testing/StateTest.h"
#include "ui/AlertMsg.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

class VipDataTest : public ConnectedTest<UiTest> {
protected:
    void tellVip(int level) {
        pb::SseVip vip;
        // The message is one ahead of the level that the model gives: level 0 is sent as 1, level
        // 14 as 15.
        vip.set_level(level + 1);
        server.send(vip);
    }
    void tellCity(int builders, int busy) {
        pb::SseCity city;
        city.set_buildnum(builders);
        for (int i = 1; i <= busy; ++i) city.add_action()->set_id(i);
        server.send(city);
    }
};

TEST_F(VipDataTest, SaysWhatWouldAllowMore) {
    pb::SseTechnology research;
    research.add_action()->set_type(1);
    pb::SseSoilder army;
    army.add_upgrade()->set_id(1);
    pb::SseEnergy energy;
    energy.set_fillnum(15);
    struct {
        int vip, builders, busy;
        Queue queue;
        const char* refusal;  // null when it may begin
    } const cases[] = {
        {0, 3, 2, Queue::Build, nullptr},
        {0, 3, 3, Queue::Build, "have 4 builders in all"},
        {2, 3, 3, Queue::Build, "One more takes"},
        {14, 7, 7, Queue::Build, "More than this isn't possible"},
        {0, 3, 0, Queue::Research, "academy is busy. With VIP 3, its waiting list holds 1"},
        {3, 3, 0, Queue::Research, nullptr},
        {0, 3, 0, Queue::Forge, "forge is busy. With VIP 3, its waiting list holds 1"},
        {0, 3, 0, Queue::Barrack, nullptr},
        {14, 3, 0, Queue::Energy, "More than this isn't possible"},
    };
    server.send(research);
    server.send(army);
    server.send(energy);
    for (const auto& row : cases) {
        SCOPED_TRACE(testing::Message()
                     << "VIP " << row.vip << ", " << (row.refusal ? row.refusal : "allowed"));
        tellVip(row.vip);
        tellCity(row.builders, row.busy);
        EXPECT_EQ(VipData->requireFreeQueue(row.queue), row.refusal == nullptr);
        pilot.wait(0.5f);
        // Stops the test on a mismatch, because the box is dereferenced below and would be null.
        ASSERT_EQ(AlertMsg->openBox() != nullptr, row.refusal != nullptr);
        if (!row.refusal) continue;
        const Dialog& box = *AlertMsg->openBox();
        EXPECT_THAT(box.textOf("title") + ". " + box.textOf("message"), testing::HasSubstr(row.refusal));
        // A box left open would fail the next row that expects none.
        DialogManager->closeAll(true);
        pilot.wait(1);
    }
}

TEST_F(VipDataTest, TellsOfRisingOnlyAfterTheLogin) {
    std::vector<int> told;
    const auto watching = VipData->risen.subscribe([&](int level) { told.push_back(level); });
    EXPECT_FALSE(VipData->requireFreeQueue(Queue::Build)) << "nothing is known yet";
    for (const int level : {2, 3, 1}) tellVip(level);
    // Makes the model forget the level, so the 5 that follows is a first level again and isn't
    // told. Before it, 2 is the first and 1 is a fall, which leaves 3; after it, only 14 rises.
    modules.restoreOriginal();
    for (const int level : {5, 14}) tellVip(level);
    EXPECT_THAT(told, testing::ElementsAre(3, 14));
    EXPECT_TRUE(VipData->isTopLevel());
    // Taking one off INT_MIN would overflow. It has to end as a level of at least 0 that isn't the
    // top, and INT_MAX as the top one.
    for (const int level : {INT_MIN, INT_MAX}) {
        pb::SseVip vip;
        vip.set_level(level);
        server.send(vip);
        EXPECT_GE(VipData->level(), 0);
        EXPECT_EQ(VipData->isTopLevel(), level > 0);
    }
}

}  // namespace
}  // namespace korvalt
