#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Signal.h"

namespace engine {

// Calls functions over time. Time goes in steps of a sixtieth of a second, however slow the drawing is.
// Functions may add and cancel others, and themselves, while they run; what they add starts with the next
// step.
class Scheduler {
public:
    static constexpr double step = 1.0 / 60;
    // Animations that run by themselves change at this interval, or at twice or four times it. All of them do
    // so at the same steps, so that nothing has to be drawn in between.
    static constexpr double beat = 2 * step;

    // Every so many seconds, or at every step. The id is positive.
    int every(float seconds, std::function<void()> function, bool paused = false);
    int after(float seconds, std::function<void()> function);
    void setPaused(int id, bool paused);
    // Ids that are unknown, ended or not positive are ignored.
    void cancel(int id);

    void advance();
    // Seconds that have passed in steps.
    double now() const { return steps_ * step; }
    // Seconds until the step at which something is due, at most the given number.
    double idle(double most) const;

private:
    struct Entry {
        int id;
        std::function<void()> function;
        bool once, paused, ended = false;
        // In steps. Almost whole numbers are rounded, other fractions stay.
        double due = 0, interval = 1;
        long grid = 1;  // it is called at multiples of so many steps
    };
    int add(Entry entry, float seconds);
    Entry* find(int id);
    long lastOn(long grid) const { return steps_ - steps_ % grid; }
    void sweep();

    std::vector<std::unique_ptr<Entry>> entries_;
    int lastId_ = 0;
    long steps_ = 0;
    bool running_ = false;
};

}  // namespace engine
