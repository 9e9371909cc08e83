#pragma once

#include <string>
#include <vector>

#include "host/Log.h"

namespace host {

// Collects the lines of the log while it lives, for tests that expect them.
class LogCapture {
public:
    LogCapture()
        : before_(setLogWriter([this](LogKind, const std::string& line) { lines.push_back(line); })) {}
    ~LogCapture() { setLogWriter(before_); }
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    std::vector<std::string> lines;

private:
    LogWriter before_;
};

}  // namespace host
