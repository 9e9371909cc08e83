// Measures what the endless tower costs to draw while an army climbs it.
#include <cstdio>

#include "base/ServerTimeData.h"
#include "bench/Ratio.h"
#include "bench/Recording.h"
#include "bench/SteppedGame.h"
#include "game/challenge/BloodWarWindow.h"
#include "protocol/tower.pb.h"

namespace {

using namespace korvalt;

// The run starts at the server's present time, so the army is on its way when the window opens.
// That time is asked for only once the game exists.
void climb(Game& game) {
    pb::SseTower run;
    run.set_status(pb::SseTower::Climb);
    run.set_currentlevel(12);
    run.set_starttime(static_cast<int>(ServerTimeData->serverNowTimeS()));
    game.server.send(run);
}

}  // namespace

int main() {
    SteppedGame game;
    climb(game);
    open<BloodWarWindow>();
    aSecond();
    // Taken after the window has been open for a second. Drawing these quads alone is the measure
    // for a whole frame.
    const Recording recording;
    std::printf("%zu quads in %zu batches\n", recording.quads(), recording.batches());
    printRatio(
        "a frame of the tower during a climb : its quads", 1.3, [] { frame(2); }, [&] { recording.draw(); });
}
