#pragma once

#include <time.h>

#include <cstdint>

namespace korvalt::server {

// The server's own time, in seconds since 1970. It goes on while the device sleeps, whatever happens to its
// date meanwhile. It may run faster than the real one. With a speed of 0 it stands still, and only skip()
// moves it.
class Clock {
public:
    explicit Clock(int speed, std::int64_t start) : speed_(speed), start_(start) {}

    int now() const { return static_cast<int>(start_ + speed_ * (sinceBoot() - begin_) / 1000); }
    void skip(int seconds) { start_ += seconds; }

private:
    // In milliseconds.
    static std::int64_t sinceBoot() {
        timespec time;
        clock_gettime(CLOCK_BOOTTIME, &time);
        return time.tv_sec * std::int64_t{1000} + time.tv_nsec / 1'000'000;
    }

    int speed_;
    std::int64_t start_;
    std::int64_t begin_ = sinceBoot();
};

}  // namespace korvalt::server
