/*
 * Compares the messages that tellChanges() sends for pairs of states with the text they should
 * have. Both states are written in protobuf's text format, parsed, and handed over with a fixed
 * time of 100, and what comes back is joined into one string. So an expected text checks the type
 * of the message, its fields and their order at once.
 */
#include "server/Changes.h"

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "server/player.pb.h"

namespace korvalt::server {
namespace {

// What the client is told at 100 seconds when one state follows the other.
template <class Part>
std::string told(const std::string& before, const std::string& after) {
    Part old, now;
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(before, &old));
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(after, &now));
    std::string told;
    tellChanges(&old, now, 100, [&](const google::protobuf::Message& message) {
        // Nothing separates one message from the next, and without a message the result stays
        // empty.
        told += message.GetDescriptor()->name() + " " + message.ShortDebugString();
    });
    return told;
}

TEST(ChangesTest, EveryKindOfUpdate) {
    EXPECT_EQ(told<pb::SseProp>("prop { index: 1 num: 5 }", "prop { index: 1 num: 5 }"), "");
    // Prop 2 has changed and prop 3 is new, so both are told as they stand. Prop 1 is gone, which
    // is told as a num of 0.
    EXPECT_EQ(told<pb::SseProp>("prop { index: 1 num: 5 } prop { index: 2 num: 5 }",
                                "prop { index: 2 num: 6 } prop { index: 3 num: 1 }"),
              "SsePropUpdate prop { index: 2 num: 6 } prop { index: 3 num: 1 } prop { index: 1 num: 0 }");
    // At 100 seconds, call 1 with its time of 100 is over and counts as complete. Call 2 would
    // have run until 101, so it counts as deleted.
    EXPECT_EQ(
        told<pb::SseSoilder>("barrack1 { call { id: 1 time: 100 } call { id: 2 time: 101 } call { id: 3 } }",
                             "barrack1 { call { id: 3 time: 130 } }"),
        "SseSoilderUpdate barrack1 { callUpdate { id: 3 time: 130 } callDelete: 2 callComplete: 1 } "
        "barrack2 { }");
    EXPECT_EQ(told<pb::SseMarch>("march { id: 1 } march { id: 2 } x: 3 y: 4",
                                 "march { id: 1 state: Defend } x: 3 y: 4"),
              "SseMarchUpdate update { id: 1 state: Defend } delete: 2 x: 3 y: 4");
    // The answer tells of generals that have gone; the free recruits go into every update.
    EXPECT_EQ(told<pb::SseGeneral>("general { id: 1 } general { id: 2 } refresh { sprite: 5 }",
                                   "general { id: 1 level: 2 } refresh { sprite: 5 }"),
              "SseGeneralUpdate general { id: 1 level: 2 } refresh { sprite: 5 }");
    // A part without an update message of its own is sent whole.
    EXPECT_EQ(told<pb::SseVip>("level: 1", "level: 2"), "SseVip level: 2");
    EXPECT_EQ(told<pb::SseActivityDigRes>("res { type: 1 } res { type: 2 }",
                                          "res { type: 1 } res { type: 2 total: 3 rewardTake: 0 }"),
              "SseActivityDigResUpdate res { type: 2 total: 3 rewardTake: 0 }");
}

}  // namespace
}  // namespace korvalt::server
