#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <limits>

// Runs both sides in turn and prints how many times longer the first one takes, at its best: the machines are
// noisy, but not the quickest run of many. What the sides need beforehand isn't counted.
template <class First, class Second>
void printRatio(const char* what, double limit, First first, Second second,
                void (*beforeFirst)() = [] {}, void (*beforeSecond)() = [] {}) {
    const auto seconds = [](auto& side) {
        const auto start = std::chrono::steady_clock::now();
        side();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    double a = std::numeric_limits<double>::max(), b = a;
    for (int i = 0; i < 50; ++i) {
        beforeFirst();
        a = std::min(a, seconds(first));
        beforeSecond();
        b = std::min(b, seconds(second));
    }
    std::printf("%-60s %6.2f times (at most %g)   %.3f ms, %.3f ms\n", what, a / b, limit, a * 1e3, b * 1e3);
}
