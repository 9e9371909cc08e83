/*
 * Runs a `Network` on a port that the system picks and connects real clients to it. The tests show
 * that whoever doesn't finish a request or say who he is gets cut off, and that errors name the
 * port that can't be had.
 */
#include "server/Network.h"

#include <gmock/gmock.h>

#include "server/Settings.h"
#include "server/testing/Client.h"
#include "server/testing/PlainSocket.h"

namespace korvalt::server {
namespace {

struct Nobody final : Caller {
    void hearText(std::string_view) override {}
    void hear(std::uint16_t, std::string_view) override {}
    bool isKnown() const override { return false; }
};

TEST(NetworkTest, WhoLetsTheServerWaitIsHungUpOn) {
    const Network network(0,
                          {.asked = [](const HttpRequest&) { return HttpAnswer{"Hello"}; },
                           .called = [](Line&) { return std::make_unique<Nobody>(); },
                           .tick = [] {}},
                          std::chrono::milliseconds(50));
    // One client says nothing and the other stops in the middle of the request line, so neither
    // request is ever complete.
    PlainSocket silent(network.port()), slow(network.port());
    slow.say("GET / HT");
    EXPECT_EQ(silent.hear() + slow.hear(), "");
    // A complete request is answered despite the short patience. The WebSocket ends, because
    // `Nobody` never becomes known.
    Client stranger("http://127.0.0.1:" + std::to_string(network.port()) + "/");
    EXPECT_EQ(stranger.fetch(""), "Hello");
    stranger.connect();
    EXPECT_TRUE(host::waitUntil([&] { return stranger.ended; }));
}

TEST(NetworkTest, NamesThePortThatItCantHave) {
    // One more than the highest port.
    const char* options[] = {"korvalt-server", "--port", "65536"};
    testing::internal::CaptureStderr();
    EXPECT_EQ(Settings().read("", 3, options), 2);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("\"65536\", expected 0-65535"));
    // Holds its port until the end of the test, so the second network can't have it.
    const Network first(0, {.tick = [] {}});
    EXPECT_THAT([&] { Network(first.port(), {}); },
                testing::ThrowsMessage<std::runtime_error>(
                    testing::HasSubstr("port " + std::to_string(first.port()))));
}

}  // namespace
}  // namespace korvalt::server
