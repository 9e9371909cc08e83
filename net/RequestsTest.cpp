/*
 * Tests what the player sees of requests under way and of refused ones: the waiting sign, the
 * error boxes and the offer of energy. Messages run through Transport to and from a test server,
 * while the pilot lets time pass and taps buttons. The cases of a table share one fixture, so the
 * loops put back what a case changed before the next one begins.
 */
#include "base/DBCManager.h"
#include "net/Events.h"
#include "net/RequestManager.h"
#include "net/Transport.h"
#include "net/testing/NetTest.h"
#include "protocol/chat.pb.h"
#include "protocol/city.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/session.pb.h"
#include "ui/AlertMsg.h"
#include "ui/Layers.h"
#include "ui/testing/TestPlayer.h"

namespace korvalt {
namespace {

struct RequestsTest : NetTest {
    RequestsTest() {
        Transport->Connect("127.0.0.1", "8081", "a");
        server.open();
    }

    static bool waiting() { return !(*Layers)[Layer::Waiting].children().empty(); }
    void refuse(int result) {
        pb::SseCityBuild answer;
        answer.set_result(result);
        server.send(answer);
    }
};

TEST_F(RequestsTest, ThePlayerSeesThatAnswersAreAwaited) {
    Transport->Send(pb::SceCityBuild());
    EXPECT_FALSE(waiting()) << "nothing counts before the first login";
    RequestManager->init();

    // What happens, one step after the other, and whether the sign is there then: B and M send a request, b
    // and m are their answers, h is a request that nobody waits for, n a notice that comes unasked, a digit
    // lets as many seconds pass.
    const struct {
        const char *steps, *shown;
    } cases[] = {
        {"Bb", "10"},         {"h", "0"},           {"b", "0"},
        {"Mn", "10"},         {"B41", "110"},        // never answered
        {"B1Mbm5", "111100"}, {"B1Mb41", "111110"},  // one of two answered
        {"BM55", "1110"},                            // two lost answers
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
            // The 0.02 puts the clock just past the limit: in "B41" 4.02 and 1.02 seconds make
            // 5.04, and the sign goes after 5.
            if (*step >= '1' && *step <= '9') pilot.wait(*step - '0' + 0.02f);
            // One mark for each step. "BM55" gives 1110, because the first 5 writes off one lost
            // answer and the second 5 the other.
            seen += waiting() ? '1' : '0';
        }
        EXPECT_EQ(seen, shown) << steps;
        RequestManager->reset();
        EXPECT_FALSE(waiting());
    }
}

TEST_F(RequestsTest, RefusalsAreToldBeforeTheirHandlersRun) {
    std::string calls;
    // Notes whether a box is open at the moment the handler runs, which shows the order of the
    // two.
    const Subscription handler =
        Transport->on<pb::SseCityBuild>([&] { calls += AlertMsg->openBox() ? "told, handled" : "handled"; });
    const struct {
        int result;
        const char *calls, *text;
    } cases[] = {
        {0, "handled", nullptr},
        {202, "told, handled", "ERROR_202"},
        {-5, "told, handled", "ERROR_-5"},
        {204, "handled", nullptr},
    };
    for (const auto& [result, expected, key] : cases) {
        calls.clear();
        refuse(result);
        EXPECT_EQ(calls, expected);
        refuse(result);  // once more changes nothing
        // Two equal refusals leave one text, not two; 0 and 204 leave none.
        EXPECT_EQ(told(), textsOf(key ? std::vector{key} : std::vector<const char*>())) << result;
        DialogManager->closeAll();
        pilot.wait(0.5f);
    }
}

TEST_F(RequestsTest, WithoutEnergyThereIsAnOffer) {
    DBCManager->loadAll();
    auto& player = modules.make<TestPlayer>(Player);
    player.energyBought = 2;
    // The second refusal must not open a second offer.
    for (int i = 0; i < 2; ++i) refuse(14001);
    EXPECT_THAT(told(), testing::ElementsAre(phrase("ERROR_14001", 30, 10)));
    // After another count of purchases the open offer would name a wrong price, so it has to close
    // without a tap.
    player.energyBought = 0;
    pilot.wait(1);
    EXPECT_THAT(told(), testing::IsEmpty()) << "the price is of yesterday";

    refuse(14001);
    pilot.wait(0.5f);
    pilot.tap("queding");
    // The tap accepts the offer once, which takes the count from 0 to 1.
    EXPECT_EQ(player.energyBought, 1);

    pilot.wait(0.5f);
    // So many purchases that there is no further price, and a plain message comes instead of the
    // offer.
    player.energyBought = 99;
    refuse(14001);
    EXPECT_THAT(told(), testing::ElementsAre(phrase("KV_BUY_ENRGY_UNENOUGH.title"))) << "it has no price";
}

}  // namespace
}  // namespace korvalt
