#pragma once

#include <chrono>
#include <functional>
#include <thread>

#include "host/MainThread.h"

namespace host {

// Turns frames until something holds, for tests that wait for other threads. False when it never did.
inline bool waitUntil(const std::function<bool()>& holds,
                      std::chrono::seconds most = std::chrono::seconds(20)) {
    const auto end = std::chrono::steady_clock::now() + most;
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        runPosted();
    }
    return true;
}

}  // namespace host
