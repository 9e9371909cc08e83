#include "server/Network.h"

#include <gtest/gtest.h>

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
    PlainSocket silent(network.port()), slow(network.port());
    slow.say("GET / HT");
    EXPECT_EQ(silent.hear() + slow.hear(), "");
    Client stranger("http://127.0.0.1:" + std::to_string(network.port()) + "/");
    EXPECT_EQ(stranger.fetch(""), "Hello");
    stranger.connect();
    EXPECT_TRUE(host::waitUntil([&] { return stranger.ended; }));
}

}  // namespace
}  // namespace korvalt::server
