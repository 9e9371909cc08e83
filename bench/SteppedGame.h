#pragma once

#include "bench/Game.h"
#include "engine/Scheduler.h"
#include "host/Clock.h"

namespace korvalt {
namespace {

host::ManualClock* passing = nullptr;

// The same, while time passes with its steps alone, so that what counts down does.
struct SteppedGame : private host::ManualClock, Game {
    SteppedGame() { passing = this; }
};

// What goes on by itself is drawn at every second step.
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
