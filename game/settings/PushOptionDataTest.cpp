/*
 * Checks through the messages sent and received that the options change only by the server's word.
 */
#include "game/settings/PushOptionData.h"

#include "game/testing/GameTest.h"
#include "protocol/MessageIds.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

using PushOptionDataTest = GameTest;

TEST_F(PushOptionDataTest, AsksTheServerOnceItHasToldAndKeepsWhatItGrants) {
    int sent = 0;
    const auto watching = Transport->sent.subscribe([&](MessageId id) { sent += id == ID_SceSetPushOption; });
    // Nothing has been told yet, so nothing may be sent.
    PushOptionData->choose({});
    EXPECT_EQ(sent, 0);

    pb::SsePushOption message;
    message.set_attack(true);
    message.set_union_(true);
    server.send(message);
    const PushOptions told{.attack = true, .alliance = true}, chosen{.energy = true, .alliance = true};
    EXPECT_EQ(PushOptionData->options(), told);
    // The refusal comes first, so the second round also shows that it doesn't block a new order.
    for (const int result : {200, 0}) {
        PushOptionData->choose(chosen);
        EXPECT_EQ(PushOptionData->options(), told);
        pb::SseSetPushOption answer;
        answer.set_result(result);
        server.send(answer);
        EXPECT_EQ(PushOptionData->options(), result == 0 ? chosen : told);
        pilot.wait(0.1f);
    }
    EXPECT_EQ(sent, 2);

    // Forgets the options, which puts choose back to its state before the first message.
    modules.restoreOriginal();
    PushOptionData->choose(chosen);
    EXPECT_EQ(sent, 2);
}

}  // namespace
}  // namespace korvalt
