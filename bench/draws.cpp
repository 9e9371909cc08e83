// Measures what a window costs in which only the time left changes, beside one that spins a reel.
#include "base/Dates.h"
#include "base/ServerTimeData.h"
#include "bench/Game.h"
#include "bench/Ratio.h"
#include "game/activity/FindFortune.h"
#include "game/activity/Yoyo.h"

namespace {

using namespace korvalt;

FakeServer* server = nullptr;

void frames(int seconds) {
    constexpr int framesASecond = 30, stepsAFrame = 2;
    for (int i = 0; i < seconds * framesASecond; ++i) {
        for (int step = 0; step < stepsAFrame; ++step) engine::stage().step();
        engine::stage().draw();
    }
}

void aSecond() { frames(1); }

template <class Window>
void openAlone() {
    DialogManager->closeAll(true);
    open<Window>();
    frames(1);
}

}  // namespace

int main() {
    Game game;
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
        [] { openAlone<FindFortune>(); },
        [] {
            openAlone<Yoyo>();
            pb::SseActivityGemRockStart answer;
            answer.set_day(1);
            answer.set_value(7);
            server->send(answer);
        });
}
