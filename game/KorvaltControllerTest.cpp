#include "base/ServerTimeData.h"
#include "game/testing/GameTest.h"
#include "net/PlatformManager.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

using KorvaltControllerTest = GameTest;

TEST_F(KorvaltControllerTest, TellsTheStoreOnceOfPlayersWhoStay) {
    // Static, since a local class can't use the automatic variables of the function around it.
    static std::string told;
    struct Store : PlatformBase {
        void invokeActionComplete(Milestone reached) override {
            told += std::to_string(static_cast<int>(reached));
        }
    };
    constexpr int registered = 1'600'000'000, day = 86'400;
    const struct {
        // Days count from the registration, and the last level holds for the days left over. In
        // the expected text 0 is the second day, 1 the fifth day and 2 the fifth level.
        std::vector<int> days, levels;
        const char* told;
    } cases[] = {
        {{0, 0}, {1, 4}, ""},     {{1, 1}, {1, 1}, "0"},       {{0, 1, 2, 3, 4, 4}, {1}, "01"},
        {{0, 1, 3, 4}, {1}, "0"}, {{9, 9, 9}, {4, 6, 7}, "2"}, {{9}, {7}, "2"},
    };
    int uid = 1;
    for (const auto& [days, levels, expected] : cases) {
        // A new player for each case, so that the marks of the last one don't count for him.
        Config->setUid(std::to_string(++uid));
        modules.restoreOriginal();
        PlatformManager->init("", std::make_unique<Store>());
        told.clear();
        for (size_t i = 0; i < days.size(); ++i) {
            ServerTimeData->reset(registered + days[i] * day);
            pb::SseUserData lord;
            lord.set_registertime(registered);
            lord.set_level(levels[std::min(i, levels.size() - 1)]);
            server.send(lord);
        }
        EXPECT_EQ(told, expected) << "case " << uid - 1;
    }
}

}  // namespace
}  // namespace korvalt
