#include "base/DBCManager.h"
#include "net/ErrorCodeManager.h"
#include "net/Events.h"
#include "net/RequestManager.h"
#include "net/Transport.h"
#include "net/testing/NetTest.h"
#include "protocol/chat.pb.h"
#include "protocol/city.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct RequestsTest : NetTest {
    RequestsTest() {
        Transport->Connect("127.0.0.1", "8081", "a");
        server.open();
    }
};

TEST_F(RequestsTest, ThePlayerSeesThatAnswersAreAwaited) {
    Transport->Send(pb::SceCityBuild());
    EXPECT_FALSE(screens.waiting) << "nothing counts before the first login";
    RequestManager->init();

    // What happens, one step after the other, and whether the sign is shown then: B and M send a request, b
    // and m are their answers, h is an exchange that nobody waits for, a digit lets as many seconds pass.
    const struct {
        const char *steps, *shown;
    } cases[] = {
        {"Bb", "10"},         {"h", "0"},           {"B41", "110"},  // never answered
        {"B1Mbm5", "111100"}, {"B1Mb41", "111110"},                  // one of two answered
        {"BM44", "1111"},     {"BM55", "1110"},                      // two lost answers
        {"b", "0"},           {"Mn", "10"},                          // a notice that comes unasked
    };
    for (const auto& [steps, shown] : cases) {
        std::string seen;
        for (const char* step = steps; *step; ++step) {
            if (*step == 'B') Transport->Send(pb::SceCityBuild());
            if (*step == 'b') server.send(pb::SseCityBuild());
            if (*step == 'M') Transport->Send(pb::SceMailSend());
            if (*step == 'm') server.send(pb::SseMailSend());
            if (*step == 'n') server.send(pb::SseSystemNotification());
            if (*step == 'h') Transport->Send(pb::SceHeartBeat());
            if (*step >= '1' && *step <= '9') wait((*step - '0') * 1000 + 20);
            seen += screens.waiting ? '1' : '0';
        }
        EXPECT_EQ(seen, shown) << steps;
        RequestManager->reset();
        EXPECT_FALSE(screens.waiting);
    }
}

TEST_F(RequestsTest, RefusalsAreToldBeforeTheirHandlersRun) {
    const Subscription handler =
        Transport->on<pb::SseCityBuild>([this] { screens.shown.push_back("handled"); });
    Config->attackUid = "17";
    const Subscription gone = Config->dispather.watch(
        playerGone, [this](const std::string& uid) { screens.shown.push_back("gone " + uid); });
    const struct {
        int result;
        std::vector<std::string> shown;
    } cases[] = {
        {0, {"handled"}},
        {1001, {"box ERROR_1001", "handled"}},
        {-5, {"box ERROR_-5", "handled"}},
        {204, {"handled"}},
        {7010, {"gone 17", "box ERROR_7010", "handled"}},
    };
    for (const auto& [result, shown] : cases) {
        pb::SseCityBuild answer;
        answer.set_result(result);
        server.send(answer);
        EXPECT_EQ(screens.take(), shown) << result;
    }
    EXPECT_EQ(screens.box.title, "ERROR_TITLE");
}

TEST_F(RequestsTest, WithoutEnergyThereIsAnOffer) {
    pb::SseEnergy energy;
    energy.set_fillnum(2);
    server.send(energy);
    pb::SseCityBuild answer;
    answer.set_result(14001);
    server.send(answer);
    ASSERT_TRUE(screens.box.mayCancel);
    server.heard.clear();
    screens.box.ok();
    EXPECT_THAT(server.heard, ElementsAre("SceEnergyFill"));
}

}  // namespace
}  // namespace korvalt
