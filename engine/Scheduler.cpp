#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "host/Protect.h"

namespace engine {
namespace {

// Sums of sixtieths are not exact; what is due within this much is due now.
constexpr double slack = 1e-6;

bool isBeat(double interval) { return std::abs(interval - Scheduler::beat) < slack; }

}  // namespace

double Scheduler::soon(double interval) const {
    const long next = steps_ + 1;
    return (isBeat(interval) ? next + next % 2 : next) * step;
}

int Scheduler::every(float seconds, std::function<void()> function, bool paused) {
    const double due = isBeat(seconds) ? soon(seconds) : now() + std::max<double>(seconds, step);
    entries_.push_back(
        std::make_unique<Entry>(Entry{++lastId_, due, seconds, std::move(function), false, paused}));
    return lastId_;
}

int Scheduler::after(float seconds, std::function<void()> function) {
    const int id = every(seconds, std::move(function));
    entries_.back()->once = true;
    return id;
}

Scheduler::Entry* Scheduler::find(int id) {
    const auto place = std::lower_bound(entries_.begin(), entries_.end(), id,
                                        [](const auto& entry, int id) { return entry->id < id; });
    return place != entries_.end() && (*place)->id == id && !(*place)->ended ? place->get() : nullptr;
}

void Scheduler::setPaused(int id, bool paused) {
    Entry* entry = find(id);
    if (!entry || entry->paused == paused) return;
    entry->paused = paused;
    // What was due meanwhile is due at once.
    entry->due = std::max(entry->due, soon(entry->interval));
}

void Scheduler::cancel(int id) {
    Entry* entry = find(id);
    if (!entry) return;
    entry->ended = true;
    if (!running_) sweep();
}

void Scheduler::sweep() {
    // What the functions hold goes last: it may cancel others.
    std::vector<std::unique_ptr<Entry>> ended;
    const auto place = std::stable_partition(entries_.begin(), entries_.end(),
                                             [](const auto& entry) { return !entry->ended; });
    std::move(place, entries_.end(), std::back_inserter(ended));
    entries_.erase(place, entries_.end());
}

void Scheduler::advance() {
    ++steps_;
    running_ = true;
    const size_t count = entries_.size();
    for (size_t i = 0; i < count; ++i) {
        Entry& entry = *entries_[i];
        if (entry.ended || entry.paused || entry.due > now() + slack) continue;
        // Short intervals run once a step at most.
        entry.due = std::max(entry.due + entry.interval, soon(entry.interval));
        if (entry.once) entry.ended = true;
        host::protect(entry.function, "A timer");
    }
    running_ = false;
    sweep();
}

double Scheduler::idle(double most) const {
    double next = now() + most;
    for (const auto& entry : entries_)
        if (!entry->paused) next = std::min(next, entry->due);
    return next < now() + most ? std::max(std::ceil((next - slack) / step) * step - now(), 0.0) : most;
}

}  // namespace engine
