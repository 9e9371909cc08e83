#pragma once

#include <cstdint>

namespace host {

// Milliseconds since the process started, with fractions: real elapsed time, whatever the device's clock
// says.
double getTimer();

// The device's wall clock in whole seconds, and the same in milliseconds.
std::int64_t getTime();
std::int64_t getTimeMS();

// Takes the place of both clocks while it lives. Time passes only through advance(). For tests, and for runs
// without a window.
class ManualClock {
public:
    explicit ManualClock(std::int64_t time = 1'700'000'000);
    ~ManualClock();
    ManualClock(const ManualClock&) = delete;
    ManualClock& operator=(const ManualClock&) = delete;

    void advance(double milliseconds) { elapsed_ += milliseconds; }

    // Sets the wall clock as a player would; getTimer() takes no notice.
    void setTime(std::int64_t time);

private:
    friend double getTimer();
    friend std::int64_t getTime();

    double elapsed_ = 0;
    double wall_;  // milliseconds of the wall clock when elapsed_ was 0
};

}  // namespace host
