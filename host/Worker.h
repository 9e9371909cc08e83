#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <queue>
#include <thread>

namespace host {

// Works beside the main thread, on one thing after the other, in a thread that begins with the first one.
// What comes of it goes back by post().
class Worker {
public:
    Worker() = default;
    // Waits until all is done.
    ~Worker();
    Worker(const Worker&) = delete;

    void add(std::function<void()> work);

private:
    void run();

    std::mutex mutex_;
    std::condition_variable changed_;
    std::queue<std::function<void()>> waiting_;
    bool ending_ = false;
    std::thread thread_;
};

}  // namespace host
