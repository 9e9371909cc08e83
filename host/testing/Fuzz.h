#pragma once

#include <chrono>
#include <cstdlib>
#include <functional>
#include <random>
#include <string>
#include <vector>

#include "host/Log.h"

namespace host {

// When a test that tries random input has to end: after as many seconds as KORVALT_FUZZ says, or after a
// moment when it isn't set.
inline std::chrono::steady_clock::time_point endOfFuzz(double moment = 0.1) {
    const char* seconds = std::getenv("KORVALT_FUZZ");
    const std::chrono::duration<double> time(seconds ? std::atof(seconds) : moment);
    return std::chrono::steady_clock::now() +
           std::chrono::duration_cast<std::chrono::steady_clock::duration>(time);
}

// While it lives, only faults are logged, since such tests expect warnings about refused and unreadable
// input.
class FaultsAlone {
public:
    FaultsAlone()
        : write_(setLogWriter([this](LogKind kind, const std::string& line) {
              if (kind == LogKind::Fault) write_(kind, line);
          })) {}
    ~FaultsAlone() { setLogWriter(write_); }

private:
    LogWriter write_;
};

// Calls a reader of outside input with the samples and with countless damaged ones. It checks no results; the
// sanitisers find the mistakes. The inputs are the same in each run.
inline void fuzz(const std::vector<std::string>& samples,
                 const std::function<void(const std::string&)>& reader) {
    const auto end = endOfFuzz();
    std::mt19937 random(1);
    const auto below = [&](std::size_t limit) { return random() % (limit + 1); };
    for (const std::string& sample : samples) reader(sample);
    while (std::chrono::steady_clock::now() < end) {
        std::string input = samples[below(samples.size() - 1)];
        for (std::size_t changes = below(6) + 1; changes > 0; --changes) {
            const std::string& other = samples[below(samples.size() - 1)];
            const std::size_t place = below(input.size()), from = below(other.size());
            switch (below(4)) {
                case 0:
                    input.insert(place, 1, static_cast<char>(random()));
                    break;
                case 1:
                    input.erase(place, below(8));
                    break;
                case 2:
                    input.insert(place, other, from, below(40));
                    break;
                case 3:
                    input.resize(place);
                    break;
                default:
                    if (place < input.size()) input[place] ^= static_cast<char>(1 << below(7));
            }
        }
        reader(input);
    }
}

}  // namespace host
