// Measures what a city costs that nobody touches, in the real loop: two minutes to look at, and one below a
// window. The screen has few pixels, so that hardly more is counted than the game's own work. It needs a
// display, since only those let a program sleep:
//     SDL_RENDER_DRIVER=software xvfb-run build/release/bench_calm
#include <cstdio>
#include <ctime>

#include "bench/Game.h"
#include "game/settings/SettingWindow.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"

namespace {

using namespace korvalt;

void run(int seconds) {
    engine::stage().scheduler().after(static_cast<float>(seconds), [] { engine::stage().quit(); });
    engine::stage().run();
}

void rest(const char* what, double limit, int minutes) {
    run(5);  // until all has arrived
    const engine::Stage& stage = engine::stage();
    const int frames = stage.frames(), turns = stage.turns();
    const std::clock_t start = std::clock();
    run(60 * minutes);
    const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / minutes;
    std::printf("%-40s %5.2f processor seconds a minute (at most %g), %d frames, %d turns\n", what, seconds,
                limit, (stage.frames() - frames) / minutes, (stage.turns() - turns) / minutes);
}

}  // namespace

int main() {
    Game game({.title = "calm", .width = 96, .height = 144});
    pb::SseCity city;
    for (int type = 1; type <= 9; ++type) {
        auto& building = *city.add_construction();
        building.set_id(type);
        building.set_type(static_cast<pb::SseCity::Type>(type));
        building.set_level(15);
    }
    game.server.send(city);
    pb::SseUserData lord;
    lord.set_level(20);
    game.server.send(lord);
    game.server.send(pb::SseResource());
    game.stage.scheduler().every(10, [&] { game.server.send(pb::SseHeartBeat()); });
    rest("an untouched city", 3, 2);
    open<SettingWindow>();
    rest("the same below a window", 0.5, 1);
}
