#pragma once

#include "bench/Game.h"
#include "engine/Scheduler.h"
#include "host/Clock.h"

namespace korvalt {
namespace {

host::ManualClock* passing = nullptr;

// The same game, with a clock that moves only by its steps, so that countdowns run during a measurement.
struct SteppedGame : private host::ManualClock, Game {
    SteppedGame() { passing = this; }
};

// Makes so many steps, and draws. What moves by itself does so at every second step, so that is only drawn
// with 2.
inline void frame(int steps = 1) {
    for (; steps > 0; --steps) {
        passing->advance(engine::Scheduler::step * 1000);
        engine::stage().step();
    }
    engine::stage().draw();
}

inline void aSecond() {
    for (int i = 0; i < 60; ++i) frame();
}

}  // namespace
}  // namespace korvalt
