// Measures what a window costs in which only the time left changes, compared with one that spins a reel.
#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "bench/Ratio.h"
#include "bench/SteppedGame.h"
#include "game/activity/SlotMachine/YoyoModel.h"
#include "ui/DialogManager.h"
#include "ui/Windows.h"

namespace {

using namespace korvalt;

// printRatio() takes its preparations as plain function pointers. Lambdas that capture can't
// become those, so they reach the server through this.
FakeServer* server = nullptr;

void openAlone(const char* window) {
    // The window of the other side must be gone first, or both would be measured together. The
    // second that follows keeps the opening itself out of the count.
    DialogManager->closeAll(true);
    openWindow(window);
    aSecond();
}

}  // namespace

int main() {
    SteppedGame game;
    server = &game.server;
    const auto now = ServerTimeData->serverNowTimeS();
    pb::SseActivityFindFortune digs;
    digs.set_freestarttime(static_cast<int>(now));
    server->send(digs);
    pb::SseActivityGemRock machine;
    machine.set_second(-1);
    machine.set_third(-1);
    machine.set_startdate(dateNumber(now));
    server->send(machine);
    printRatio(
        "a second of a window that counts down : one of a spinning reel", 0.1, aSecond, aSecond,
        [] { openAlone("FindFortune"); },
        [] {
            // The reel is pulled only once the window is open, and the answer follows at once. No
            // frame passes after that, so the measured second starts with the answer just arrived.
            openAlone("Yoyo");
            YoyoModel->pull();
            pb::SseActivityGemRockStart answer;
            answer.set_day(1);
            answer.set_value(7);
            server->send(answer);
        });
}
