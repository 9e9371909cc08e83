/*
 * Tests the sale of packages through a store adapter that only notes what it is told to sell, and
 * the device services through a native class that notes its calls. In both, the order of the notes
 * shows what reached the platform.
 */
#include <filesystem>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/LocalStore.h"
#include "host/Device.h"
#include "host/NativeBridge.h"
#include "net/PlatformManager.h"
#include "net/PlatformUtils.h"
#include "net/Transport.h"
#include "net/testing/NetTest.h"
#include "protocol/pay.pb.h"
#include "protocol/session.pb.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PlatformTest : NetTest {
    // The device is shared by the whole process, so the copy taken at the start is put back for
    // the tests that follow.
    ~PlatformTest() { host::device() = device; }
    const host::Device device = host::device();
};

TEST_F(PlatformTest, TheStoreSellsOnlyWhatTheGameServerAllows) {
    struct Store : PlatformBase {
        explicit Store(std::vector<int>& s) : sold(s) {}
        void serverCharge(const PayPackage& package) override { sold.push_back(package.id); }
        std::vector<int>& sold;
    };
    constexpr int first = 10001, second = 30001;
    std::vector<int> sold;
    PlatformManager->init("APPSTORE", std::make_unique<Store>(sold));
    Transport->Connect("127.0.0.1", "8081", "a");
    const auto answer = [&](int package, int result) {
        pb::SseClientUserPayCheck check;
        check.set_payid(package);
        check.set_result(result);
        server.send(check);
    };
    answer(first, 0);  // nobody has asked
    int asked = 0;
    const auto counting = Transport->sent.subscribe([&](MessageId) { ++asked; });
    for (int taps = 0; taps < 2; ++taps) PlatformManager->serverCharge({first});
    EXPECT_EQ(asked, 1);
    answer(second, 0);
    EXPECT_THAT(sold, IsEmpty()) << "that was another package";
    // The answer for the other package used up the order without a sale, so the package can be
    // ordered again.
    pilot.wait(0.1f);
    PlatformManager->serverCharge({first});
    answer(first, 0);
    answer(first, 0);
    EXPECT_THAT(sold, ElementsAre(first));
    PlatformManager->serverCharge({first});
    EXPECT_EQ(asked, 2) << "a double tap buys once, however fast the answer was";
    // Longer than the 1.2 seconds in which no further sale may begin.
    pilot.wait(1.3f);
    PlatformManager->serverCharge({second});
    answer(second, 5);
    // The refusal has settled the order, so this agreement finds nothing pending.
    answer(second, 0);
    EXPECT_EQ(sold.size(), 1u);

    for (int orders = 0; orders < 2; ++orders) {
        PlatformManager->serverCharge({second});
        // After this silence, the answer to a later heartbeat makes the order count as lost, which
        // frees its package for the second round.
        pilot.wait(16);
        server.send(pb::SseHeartBeat());  // but no answer to the order
    }
    // Three orders went out before the loop and two within it; two heartbeats make seven.
    EXPECT_EQ(asked, 7) << "with the heartbeats";
    answer(second, 0);
    answer(second, 0);
    EXPECT_THAT(sold, ElementsAre(first, second)) << "both are answered late, and the store opens once";
}

TEST_F(PlatformTest, OnAndroidANativeClassAnswers) {
    host::device().systemName = "Android OS";
    EXPECT_EQ(PlatformUtils->getDeviceName(), "") << "without that class";
    std::vector<std::string> calls;
    host::setNativeClass("com/quillmere/common/KorvaltHelper",
                         [&](const host::NativeCall& call) -> host::NativeValue {
                             // The blanks are there to be removed: "Mi _ 4 LTE" becomes "Mi_4LTE",
                             // whose piece before the "_" marks the phone.
                             if (call.method == "getDeviceMode") return "Mi _ 4 LTE";
                             calls.push_back(call.arguments[0].text());
                             return {};
                         });
    EXPECT_EQ(PlatformUtils->getDeviceName(), "Mi_4LTE");
    EXPECT_TRUE(PlatformUtils->isMIPhone());
    Config->setUid("1017");
    PlatformUtils->setAlias();
    // The first "guest" sees the film, the second goes straight on, and "other" sees it again,
    // since it is remembered by key.
    for (const char* openid : {"guest", "guest", "other"})
        PlatformUtils->playMp4(openid, [&] { calls.push_back("on"); });
    const std::string film = std::filesystem::absolute("build/assets/video/overture.mp4");
    EXPECT_THAT(calls, ElementsAre("1017", film, "on", "on", film, "on"));
}

}  // namespace
}  // namespace korvalt
