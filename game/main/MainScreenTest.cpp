// Looks at the main screen as players with much and with little see it: build/pictures/main_*.png.
#include "game/main/MainScreen.h"

#include "game/testing/GameTest.h"
#include "net/Events.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

class MainScreenTest : public GameTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    MainScreenTest() : GameTest(GetParam()) { Config->singleDispather.send(stateComing); }
    void picture(const std::string& name) {
        pilot.wait(1);
        pilot.picture("main_" + name + "_" + std::to_string(GetParam().width));
    }
};

TEST_P(MainScreenTest, Shows) { picture("new"); }

INSTANTIATE_TEST_SUITE_P(Screens, MainScreenTest,
                         testing::Values(engine::StageSettings{.width = 640, .height = 960},
                                         engine::StageSettings{.width = 720, .height = 1600},
                                         engine::StageSettings{.width = 1536, .height = 2048}),
                         [](const auto& screen) { return "Wide" + std::to_string(screen.param.width); });

}  // namespace
}  // namespace korvalt
