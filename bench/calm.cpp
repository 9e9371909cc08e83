// Measures the processor time of a city that nobody touches, in the real loop: two minutes in view, and one
// below a window. The time for filling pixels is printed apart, as a graphics chip does that on phones. All
// of it is spent in SDL_RenderPresent(). This needs a display, since a program without one never sleeps:
//     SDL_RENDER_DRIVER=software SDL_AUDIODRIVER=dummy xvfb-run build/release/bench_calm
#include <SDL.h>
#include <dlfcn.h>

#include <cstdio>
#include <ctime>

#include "bench/Game.h"
#include "game/settings/SettingWindow.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"

namespace {

using namespace korvalt;

std::clock_t filling = 0;

double secondsIn(std::clock_t time) { return static_cast<double>(time) / CLOCKS_PER_SEC; }

void run(int seconds) {
    engine::stage().scheduler().after(static_cast<float>(seconds), [] { engine::stage().quit(); });
    engine::stage().run();
}

void rest(const char* what, double limit, int minutes) {
    run(5);  // until all has arrived
    const engine::Stage& stage = engine::stage();
    const int frames = stage.frames(), turns = stage.turns();
    const std::clock_t start = std::clock(), filled = filling;
    run(60 * minutes);
    const double pixels = secondsIn(filling - filled), all = secondsIn(std::clock() - start);
    std::printf(
        "%-30s %5.2f processor seconds a minute (at most %g), %.2f more for pixels; %d frames, %d turns\n",
        what, (all - pixels) / minutes, limit, pixels / minutes, (stage.frames() - frames) / minutes,
        (stage.turns() - turns) / minutes);
}

}  // namespace

// This is called in place of SDL's own function.
extern "C" void SDL_RenderPresent(SDL_Renderer* renderer) {
    static const auto real =
        reinterpret_cast<decltype(&SDL_RenderPresent)>(dlsym(RTLD_NEXT, "SDL_RenderPresent"));
    const std::clock_t start = std::clock();
    real(renderer);
    filling += std::clock() - start;
}

int main() {
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    Game game({.title = "calm"});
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
    rest("an untouched city", 1, 2);
    open<SettingWindow>();
    rest("the same below a window", 0.5, 1);
}
