/*
 * Collects functions from any thread in a locked list, which the main thread empties once per
 * frame.
 */
#include "host/MainThread.h"

#include <mutex>
#include <utility>
#include <vector>

#include "host/Protect.h"

namespace host {

namespace {

struct Queue {
    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    std::function<void()> wakeUp;
};

// Never destroyed, so that threads may post while the process ends.
Queue& queue() {
    static auto& queue = *new Queue;
    return queue;
}

}  // namespace

void post(std::function<void()> work) {
    std::lock_guard lock(queue().mutex);
    queue().posted.push_back(std::move(work));
    // Only the first function of a batch wakes the loop. The call is made under the lock, so
    // `wakeUp` must not post.
    if (queue().posted.size() == 1 && queue().wakeUp) queue().wakeUp();
}

void runPosted() {
    std::vector<std::function<void()>> posted;
    {
        std::lock_guard lock(queue().mutex);
        // The work runs without the lock and may post; that goes into the next batch.
        posted.swap(queue().posted);
    }
    for (auto& work : posted) {
        protect(work, "a function handed to the main thread");
        // Frees what the function holds before the next one runs.
        work = nullptr;
    }
}

void setWakeUp(std::function<void()> wakeUp) {
    std::lock_guard lock(queue().mutex);
    queue().wakeUp = std::move(wakeUp);
}

}  // namespace host
