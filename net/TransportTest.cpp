/*
 * Tests the frame reader alone, then the whole connection against a scripted server. A frame that
 * begins a message holds the id and the length of the payload, two bytes each with the high byte
 * first, and then the payload or its beginning. The fixture connects in its constructor but
 * doesn't open the socket, so a test decides when that happens. What the noting handlers hear
 * gathers in `calls`, in the order of the calls.
 */
#include "net/Transport.h"

#include "host/testing/Fuzz.h"
#include "host/testing/LogCapture.h"
#include "net/testing/NetTest.h"
#include "protocol/MessageIds.h"
#include "protocol/mail.pb.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::string bytes(std::initializer_list<int> values) { return {values.begin(), values.end()}; }

TEST(FrameReaderTest, PutsFramesTogether) {
    const struct {
        const char* what;
        std::vector<std::string> frames;
        std::vector<std::string> messages;  // id and payload
    } cases[] = {
        {"no payload", {bytes({4, 0, 0, 0})}, {"1024 "}},
        {"in one frame", {bytes({4, 1, 0, 2}) + "ab"}, {"1025 ab"}},
        {"in three frames", {bytes({4, 1, 0, 5}) + "a", "bcd", "e"}, {"1025 abcde"}},
        {"a header alone, then the payload", {bytes({4, 1, 0, 2}), "ab"}, {"1025 ab"}},
        {"two messages", {bytes({4, 1, 0, 2}) + "a", "b", bytes({4, 2, 0, 1}) + "c"}, {"1025 ab", "1026 c"}},
        {"too short to begin a message", {"", "abc", bytes({4, 1, 0, 1}) + "a"}, {"1025 a"}},
        {"more than announced",
         {bytes({4, 1, 0, 1}) + "abc", bytes({4, 2, 0, 2}) + "a", "bcd"},
         {"1025 a", "1026 ab"}},
        {"0 is an id like others here",
         {bytes({0, 0, 0, 2}) + "a", "b", bytes({4, 1, 0, 0})},
         {"0 ab", "1025 "}},
        {"65535 bytes",
         {bytes({4, 1, 255, 255}), std::string(65534, 'x'), "x"},
         {"1025 " + std::string(65535, 'x')}},
    };
    // The header 4, 1, 0, 2 means id 4 * 256 + 1 = 1025 with two bytes to come. Each case has a
    // reader of its own, kept from frame to frame because a message may be spread over them. Bytes
    // beyond the announced length are dropped: "abc" with one byte announced gives "a", and "bc"
    // doesn't count towards the next message.
    for (const auto& [what, frames, messages] : cases) {
        FrameReader reader;
        std::vector<std::string> read;
        for (const std::string& frame : frames)
            if (const auto message = reader.read(frame))
                read.push_back(std::to_string(message->id) + " " + std::string(message->payload));
        EXPECT_EQ(read, messages) << what;
    }
}

TEST(FrameReaderTest, TakesAnything) {
    FrameReader reader;
    // The samples are a whole message, one that announces nine bytes but brings three, and the six
    // that complete it. The same reader takes every frame, so odd ones also meet it in the middle
    // of a message. Two bytes of length can't announce more than 65535.
    host::fuzz({bytes({4, 1, 0, 2}) + "ab", bytes({4, 1, 0, 9}) + "abc", "defghi"},
               [&](const std::string& frame) {
                   const auto message = reader.read(frame);
                   EXPECT_TRUE(!message || message->payload.size() <= 65535);
               });
}

struct TransportTest : NetTest {
    TransportTest() { Transport->Connect("127.0.0.1", "8081", "a,17,secret,1.0.0.0"); }

    Subscription note(const std::string& name) {
        return Transport->on([this, name](const pb::SseUserData& user) {
            calls.push_back(name + " " + user.name());
            // Throws only after the note is taken, so that `calls` shows that the handler was
            // reached.
            if (name == "fails") throw std::runtime_error("no lord");
        });
    }
    void sendName(const std::string& name) {
        pb::SseUserData user;
        user.set_name(name);
        server.send(user);
    }

    std::vector<std::string> calls;
};

TEST_F(TransportTest, TellsTheServerFirstWhoWeAre) {
    // Sent before the socket is open. The fake server holds it back until open() has let the
    // client send its authentication, which is why that comes first in the list below.
    Transport->Send(pb::SceHeartBeat());
    server.open();
    Transport->Send(pb::SceInit());
    EXPECT_THAT(server.addresses, ElementsAre("ws://127.0.0.1:8081"));
    EXPECT_THAT(server.heard, ElementsAre("a,17,secret,1.0.0.0", "SceHeartBeat", "SceInit"));

    Transport->Dispose();
    // There is no socket now, so the message is dropped and the count stays at three.
    Transport->Send(pb::SceInit());
    EXPECT_EQ(server.heard.size(), 3u);
}

TEST_F(TransportTest, HandlersOutliveTheConnectionAndEachOther) {
    host::LogCapture log;
    const Subscription first = note("first");
    Subscription fails = note("fails");
    const Subscription last = note("last");
    sendName("Ada");
    EXPECT_THAT(calls, ElementsAre("first Ada", "fails Ada", "last Ada"));
    EXPECT_THAT(log.lines, testing::Contains(HasSubstr("no lord")));

    calls.clear();
    fails.reset();
    // The subscriptions were made under the first connection and must hear what comes on the
    // second. Only the one that was reset is silent.
    Transport->Connect("127.0.0.1", "8082", "a");
    sendName("Bo");
    EXPECT_THAT(calls, ElementsAre("first Bo", "last Bo"));
}

TEST_F(TransportTest, WhatTheServerGarblesIsAskedForAgain) {
    host::LogCapture log;
    const Subscription subscription = note("heard");
    int losses = 0;
    const auto loss = Transport->lost.subscribe([&](const char*) {
        ++losses;
        Transport->Connect("127.0.0.1", "8081", "a");
        server.open();
    });
    const std::string half = FakeServer::frameOf(ID_SseUserData, "0123456789").substr(0, 8);
    const std::string garbled[] = {
        FakeServer::frameOf(4000, "unknown id"),
        FakeServer::frameOf(0, ""),
        "abc",
        FakeServer::frameOf(ID_SseUserData, "\x0A\x7Ftoo long"),
        FakeServer::frameOf(ID_SseAuthState, ""),  // lacks what is required
    };
    // The first three cause no loss: two have ids without a message, and "abc" is shorter than a
    // header. The fourth announces 127 bytes for a field and brings fewer, the fifth is empty, so
    // each of these two ends a connection.
    for (const std::string& frame : garbled) server.sendFrame(frame);
    EXPECT_EQ(losses, 2);
    // The marks on both kinds outlive the connection, and no readable message has cleared them, so
    // this time the two are skipped.
    for (const std::string& frame : garbled) server.sendFrame(frame);
    EXPECT_EQ(losses, 2) << "another connection has brought the same";
    // Leaves the reader with four of ten payload bytes. If Connect didn't start it afresh, the
    // next frame would be taken for the rest of this message.
    server.sendFrame(half);
    Transport->Connect("127.0.0.1", "8081", "a");
    sendName("Ada");
    EXPECT_THAT(calls, ElementsAre("heard Ada"));
}

TEST_F(TransportTest, StoredMailIsHeardLikeNewMailAndNothingElseIs) {
    std::vector<int> ids;
    const Subscription mails = Transport->on([&](const pb::SseMail& message) {
        // Only the arriving mail, with id 3, brings in the stored one, so the nested call goes no
        // deeper. It is heard before the outer handler goes on, hence 1 and then 3. The outer
        // message still says 3 afterwards because the stored one is parsed into another object.
        if (message.mail(0).id() == 3)
            for (const int type : std::initializer_list<int>{ID_SseMail, ID_SseUserData, 0}) {
                pb::SseMail stored;
                stored.add_mail()->set_id(1);
                Transport->unserialize(type, stored.SerializePartialAsString());
            }
        ids.push_back(message.mail(0).id());
    });
    // Would take a note if the stored bytes were accepted as user data.
    const Subscription lord = note("forged");
    pb::SseMail message;
    message.add_mail()->set_id(3);
    server.send(message);
    EXPECT_THAT(ids, ElementsAre(1, 3));
    EXPECT_THAT(calls, IsEmpty());
}

TEST_F(TransportTest, ABurstIsSpreadOverFramesAndStaysInOrder) {
    std::vector<int> levels;
    const Subscription busy = Transport->on([&](const pb::SseUserData& user) {
        levels.push_back(user.level());
        // Each message costs half a millisecond, so four fit into the 2 that a frame allows: they
        // begin at 0, 0.5, 1 and 1.5.
        pilot.clock().advance(0.5);
    });
    bool lost = false;
    const Subscription loss = Transport->lost.subscribe([&](const char*) { lost = true; });
    pb::SseUserData user;
    for (int level = 0; level < 10; ++level) {
        user.set_level(level);
        server.send(user);
    }
    // Comes while six messages wait, so the loss must not be told before level 9 is handled. At
    // four a frame they need two more frames.
    server.close();
    EXPECT_THAT(levels, ElementsAre(0, 1, 2, 3));
    EXPECT_FALSE(lost);
    pilot.wait(0.05f);
    EXPECT_THAT(levels, ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9));
    EXPECT_TRUE(lost);
}

}  // namespace
}  // namespace korvalt
