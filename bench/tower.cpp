// Measures what the endless tower costs to draw while an army climbs it.
#include <cstdio>
#include <optional>

#include "base/ServerTimeData.h"
#include "bench/Game.h"
#include "bench/Ratio.h"
#include "bench/Recording.h"
#include "game/challenge/BloodWarWindow.h"
#include "host/Clock.h"
#include "protocol/tower.pb.h"

namespace {

using namespace korvalt;

constexpr int stepsASecond = 60, stepsAFrame = 2;  // what goes on by itself is drawn at every second step

std::optional<host::ManualClock> passing;

void frame() {
    for (int i = 0; i < stepsAFrame; ++i) {
        passing->advance(1000. / stepsASecond);
        engine::stage().step();
    }
    engine::stage().draw();
}

void climb(Game& game) {
    pb::SseTower run;
    run.set_status(pb::SseTower::Climb);
    run.set_currentlevel(12);
    run.set_starttime(static_cast<int>(ServerTimeData->serverNowTimeS()));
    game.server.send(run);
}

}  // namespace

int main() {
    passing.emplace();
    Game game;
    climb(game);
    open<BloodWarWindow>();
    for (int i = 0; i < stepsASecond; ++i) frame();
    const Recording recording;
    std::printf("%zu quads in %zu batches\n", recording.quads(), recording.batches());
    printRatio("a frame of the tower during a climb : its quads", 1.3, frame, [&] { recording.draw(); });
}
