// Plays the game against the real local server, as a player would, and takes a picture of each step:
// build/pictures/road_*.png.
#include <gmock/gmock.h>

#include "app/Game.h"
#include "engine/Pilot.h"
#include "host/Settings.h"
#include "host/testing/TestFolders.h"
#include "server/testing/LocalServer.h"

namespace korvalt {
namespace {

class RoadTest : public testing::TestWithParam<host::ScreenSize> {
protected:
    RoadTest() : game(start()) {}

    std::unique_ptr<Game> start() {
        host::Settings& settings = host::settings();
        settings.loginUrl = settings.downloadUrl = server.address();
        settings.data = "build/assets";
        settings.home = folders.writable;
        settings.headless = true;
        settings.size = GetParam();
        return std::make_unique<Game>();
    }
    void picture(const std::string& name) {
        pilot.picture("road_" + name + "_" + std::to_string(GetParam().width));
    }

    host::TestFolders folders{"build/assets"};
    server::LocalServer server;
    std::unique_ptr<Game> game;
    engine::Pilot pilot;
};

TEST_P(RoadTest, ANewPlayerEnters) {
    pilot.wait(0.6f);
    picture("1_logo");
    ASSERT_TRUE(pilot.until([&] { return pilot.sees("UpdateBar"); }));
    pilot.wait(0.6f);
    picture("2_update");
    ASSERT_TRUE(pilot.until([&] { return pilot.sees("loadingPanel"); }));
    pilot.wait(0.5f);
    picture("3_title");
    ASSERT_TRUE(pilot.until([&] { return pilot.sees("TextButton_jinru"); }));
    pilot.wait(1);
    picture("4_login");
    pilot.tap("TextButton_jinru");
    ASSERT_TRUE(pilot.until([&] { return pilot.sees("tiName"); }));
    pilot.wait(0.5f);
    picture("5_name");
    pilot.type("tiName", "Ada");
    pilot.tap("TextButton_queren");
    pilot.wait(0.2f);
    picture("6_waiting");
    ASSERT_TRUE(pilot.until([&] { return !pilot.sees("layerTop_logo"); }));
    pilot.wait(0.5f);
    picture("7_arrival");
}

INSTANTIATE_TEST_SUITE_P(Screens, RoadTest,
                         testing::Values(host::ScreenSize{640, 960}, host::ScreenSize{720, 1600},
                                         host::ScreenSize{1536, 2048}),
                         [](const auto& screen) { return "Wide" + std::to_string(screen.param.width); });

}  // namespace
}  // namespace korvalt
