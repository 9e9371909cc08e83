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
    ~Worker();
    Worker(const Worker&) = delete;

    void add(std::function<void()> work);
    // Waits until all is done, as at the end.
    void finish();

private:
    void run();

    std::mutex mutex_;
    std::condition_variable changed_;
    std::queue<std::function<void()>> waiting_;
    bool ending_ = false;
    std::thread thread_;
};

}  // namespace host
