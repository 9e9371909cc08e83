/*
 * Counts steps and calls functions when their due step is reached. every() and after() append an
 * entry through add(), and advance() goes through the entries once per step, in the order of their
 * ids. cancel() marks an entry as ended, and sweep() removes it, at once or after the running
 * step.
 */
#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "host/Protect.h"

namespace engine {
namespace {

// An interval gets the first of these of which it is a multiple.
constexpr long grids[] = {4, 2};

// At least one step. 0.1 s gives 6 in spite of float rounding, while 0.04 s stays 2.4.
double stepsIn(float seconds) {
    const double steps = seconds / Scheduler::step, whole = std::round(steps);
    return std::max(std::abs(steps - whole) < 1e-3 ? whole : steps, 1.0);
}

}  // namespace

int Scheduler::every(float seconds, std::function<void()> function, bool paused) {
    return add({.function = std::move(function), .once = false, .paused = paused}, seconds);
}

int Scheduler::after(float seconds, std::function<void()> function) {
    return add({.function = std::move(function), .once = true, .paused = false}, seconds);
}

int Scheduler::add(Entry entry, float seconds) {
    entry.id = ++lastId_;
    entry.interval = stepsIn(seconds);
    if (!entry.once)
        for (const long grid : grids)
            if (entry.grid == 1 && std::fmod(entry.interval, grid) == 0) entry.grid = grid;
    // Counts from the last step of the grid, so that repeated functions meet at common steps: at
    // step 7, an interval of 8 has grid 4 and is due at 12, not at 15.
    entry.due = static_cast<double>(lastOn(entry.grid)) + entry.interval;
    entries_.push_back(std::make_unique<Entry>(std::move(entry)));
    return lastId_;
}

Scheduler::Entry* Scheduler::find(int id) {
    // Needs ascending ids: add() appends them so, and the stable partition in sweep() keeps the
    // order.
    const auto place = std::lower_bound(entries_.begin(), entries_.end(), id,
                                        [](const auto& entry, int id) { return entry->id < id; });
    return place != entries_.end() && (*place)->id == id && !(*place)->ended ? place->get() : nullptr;
}

void Scheduler::setPaused(int id, bool paused) {
    Entry* entry = find(id);
    if (!entry || entry->paused == paused) return;
    entry->paused = paused;
    // If it was due during the pause, it is called at the next step of its grid.
    entry->due = std::max(entry->due, static_cast<double>(lastOn(entry->grid) + entry->grid));
}

void Scheduler::cancel(int id) {
    Entry* entry = find(id);
    if (!entry) return;
    entry->ended = true;
    if (!running_) sweep();
}

void Scheduler::sweep() {
    // The functions are destroyed last, since what they hold may cancel others.
    std::vector<std::unique_ptr<Entry>> ended;
    const auto place = std::stable_partition(entries_.begin(), entries_.end(),
                                             [](const auto& entry) { return !entry->ended; });
    std::move(place, entries_.end(), std::back_inserter(ended));
    entries_.erase(place, entries_.end());
}

void Scheduler::advance() {
    ++steps_;
    running_ = true;
    // What the functions add lies behind this count and waits for the next step. Meanwhile
    // running_ keeps cancel() from removing entries, which would shift the indices.
    const size_t count = entries_.size();
    for (size_t i = 0; i < count; ++i) {
        Entry& entry = *entries_[i];
        if (entry.ended || entry.paused || entry.due > static_cast<double>(steps_)) continue;
        // Adds to the due time, not to the current step, so that fractions aren't lost: from step
        // 0, an interval of 2.4 is called at steps 3, 5 and 8.
        entry.due += entry.interval;
        if (entry.once) entry.ended = true;
        host::protect(entry.function, "A timer");
    }
    running_ = false;
    sweep();
}

double Scheduler::idle(double most) const {
    double due = static_cast<double>(steps_) + most / step;
    for (const auto& entry : entries_)
        if (!entry->paused) due = std::min(due, std::ceil(entry->due));
    return (due - static_cast<double>(steps_)) * step;
}

}  // namespace engine
