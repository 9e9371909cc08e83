/*
 * Joins the text forms of values into a line and passes it to a writer that can be exchanged. One
 * mutex guards the writer and its calls, so lines from several threads don't mix. The debug flag
 * isn't checked in writeLog(), so warnings and faults come through without it.
 */
#include "host/Log.h"

#include <atomic>
#include <charconv>
#include <chrono>
#include <cstdio>
#include <mutex>
#include <utility>

namespace host {

namespace {

std::atomic<bool> debug = true;

void writeToStandardError(LogKind kind, const std::string& line) {
    const char* mark = kind == LogKind::Debug ? "" : kind == LogKind::Warning ? "warning: " : "FAULT: ";
    // Set by the first line written here, so times count from that line.
    static const auto start = std::chrono::steady_clock::now();
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
    std::fprintf(stderr, "%9.3f %s%s\n", elapsed.count(), mark, line.c_str());
}

struct Output {
    std::mutex mutex;
    LogWriter writer = writeToStandardError;
};

// Never destroyed, so that threads may log while the process ends.
Output& output() {
    static auto& output = *new Output;
    return output;
}

}  // namespace

LogText::LogText(double value) {
    char digits[32];
    // The shortest digits that read back as the same number: -3.0 gives "-3". No zero byte is
    // added, so the returned end gives the length.
    text_.assign(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

bool debugFlag() { return debug; }

void setDebugFlag(bool on) { debug = on; }

void writeLog(LogKind kind, std::initializer_list<LogText> values, std::string_view separator) {
    std::string line;
    for (const LogText& value : values) {
        // Compares addresses, not values, so equal values are separated too.
        if (&value != values.begin()) line += separator;
        line += value.text();
    }
    std::lock_guard lock(output().mutex);
    // Called under the lock, so a writer must not log.
    output().writer(kind, line);
}

LogWriter setLogWriter(LogWriter writer) {
    std::lock_guard lock(output().mutex);
    return std::exchange(output().writer, std::move(writer));
}

}  // namespace host
