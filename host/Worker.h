#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <queue>
#include <thread>

namespace host {

// Runs functions on a thread of its own, one after the other. The thread starts with the first function.
// Results go back to the main thread through post().
class Worker {
public:
    Worker() = default;
    ~Worker();
    Worker(const Worker&) = delete;

    void add(std::function<void()> work);
    // Waits until all functions are done, as the destructor does.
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
