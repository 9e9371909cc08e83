#include "net/Transport.h"

#include <gmock/gmock.h>

#include "host/testing/LogCapture.h"
#include "net/testing/FakeServer.h"
#include "protocol/city.pb.h"
#include "protocol/session.pb.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct TransportTest : testing::Test {
    FakeServer server;
    Modules modules;

    TransportTest() {
        modules.make(Transport, server.sockets());
        Transport->Connect("127.0.0.1", "8081", "a,17,secret,1.0.0.0");
    }
};

TEST_F(TransportTest, SendsNothingBeforeTheServerKnowsWhoWeAre) {
    Transport->Send(pb::SceHeartBeat());
    EXPECT_THAT(server.heard, IsEmpty());
    server.open();
    Transport->Send(pb::SceInit());
    EXPECT_THAT(server.heard, ElementsAre("a,17,secret,1.0.0.0", "SceHeartBeat", "SceInit"));

    Transport->Dispose();
    Transport->Send(pb::SceInit());
    EXPECT_EQ(server.heard.size(), 3u);
}

}  // namespace
}  // namespace korvalt
