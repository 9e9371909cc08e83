/*
 * Passes functions through a queue under a mutex to a single thread. Finishing lets that thread
 * empty the queue before it is joined, and resets the flag so that a later add can start a new
 * thread.
 */
#include "host/Worker.h"

#include <utility>

#include "host/Protect.h"

namespace host {

Worker::~Worker() { finish(); }

void Worker::finish() {
    if (!thread_.joinable()) return;
    {
        std::lock_guard lock(mutex_);
        ending_ = true;
    }
    changed_.notify_one();
    thread_.join();
    ending_ = false;
}

void Worker::add(std::function<void()> work) {
    {
        std::lock_guard lock(mutex_);
        waiting_.push(std::move(work));
    }
    changed_.notify_one();
    if (!thread_.joinable()) thread_ = std::thread([this] { run(); });
}

void Worker::run() {
    std::unique_lock lock(mutex_);
    while (true) {
        changed_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
        if (waiting_.empty()) return;
        auto work = std::move(waiting_.front());
        waiting_.pop();
        lock.unlock();
        protect(work, "a function beside the main thread");
        // Destroys what the function captured before the lock is taken again, so a slow destructor
        // doesn't hold up add.
        work = nullptr;
        lock.lock();
    }
}

}  // namespace host
