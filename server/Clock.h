#pragma once

#include <chrono>
#include <cstdint>

namespace korvalt::server {

// The server's own time, in seconds since 1970. It may run faster than the real one. With a speed of 0 it
// stands still, and only skip() moves it.
class Clock {
public:
    explicit Clock(int speed, std::int64_t start) : speed_(speed), start_(start) {}

    int now() const {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - begin_;
        return static_cast<int>(start_ + speed_ * passed.count());
    }
    void skip(int seconds) { start_ += seconds; }

private:
    int speed_;
    std::int64_t start_;
    std::chrono::steady_clock::time_point begin_ = std::chrono::steady_clock::now();
};

}  // namespace korvalt::server
