/*
 * Runs the one-second tick against a simulated server and counts the heartbeats sent and the
 * connections reported lost.
 */
#include "state/DataManager.h"

#include <gmock/gmock.h>

#include "base/ServerTimeData.h"
#include "protocol/MessageIds.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"
#include "state/ResourceData.h"
#include "state/testing/StateTest.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

class DataManagerTest : public ConnectedTest<UiTest> {
protected:
    DataManagerTest() {
        modules.make(DataManager);
        ServerTimeData->reset(1000);
        sent_ = Transport->sent.subscribe([this](MessageId id) { beats += id == ID_SceHeartBeat; });
        lost_ = Transport->lost.subscribe([this](const char*) { ++losses; });
    }

    void tellFood() {
        pb::SseResource message;
        message.set_update(1000);
        auto& food = *message.add_res();
        food.set_type(pb::SseResource::FOOD);
        food.set_full(1000);
        food.set_fspeed(10000);
        server.send(message);
    }

    int beats = 0, losses = 0;

private:
    Subscription sent_, lost_;
};

TEST_F(DataManagerTest, BeatsFromTheFirstResourcesOn) {
    pilot.wait(30);
    EXPECT_EQ(beats + losses, 0);
    tellFood();
    // A second message must not start a second tick beside the first.
    tellFood();
    ServerTimeData->reset(1007);
    pilot.wait(6.5f);
    EXPECT_GE(ResourceData->value(Resource::Food), 10);
    EXPECT_EQ(beats, 1);
    for (int i = 0; i < 6; ++i) {
        pilot.wait(10);
        server.send(pb::SseHeartBeat());
    }
    // Beats fall at about 1, 13, 25, 37, 49 and 61 seconds. The replies every 10 seconds keep the
    // silence below 25.
    EXPECT_EQ(beats, 6);
    EXPECT_EQ(losses, 0);
    modules.restoreOriginal();
    pilot.wait(60);
    EXPECT_EQ(beats, 6);
}

TEST_F(DataManagerTest, NoticesThatTheServerIsSilent) {
    tellFood();
    pilot.wait(24);
    EXPECT_EQ(losses, 0);
    pilot.wait(3);
    EXPECT_EQ(losses, 1);
    // Reporting a loss starts the count of silence afresh, so the next one isn't due yet.
    pilot.wait(23);
    EXPECT_EQ(losses, 1);
    engine::stage().backgrounded().emit(false);
    pilot.wait(24);
    EXPECT_EQ(losses, 1) << "nobody listened while the player was away";
}

TEST_F(DataManagerTest, ASilentServerEndsTheLogin) {
    // The listener stops the tick from within the tick itself. That works because beat() sets its
    // next timer before it checks for silence; otherwise further losses would follow at about 50
    // and 75 seconds.
    const auto ending = Transport->lost.subscribe([this](const char*) { modules.restoreOriginal(); });
    tellFood();
    pilot.wait(90);
    EXPECT_EQ(losses, 1);
}

}  // namespace
}  // namespace korvalt
