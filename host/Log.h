#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

namespace host {

// One value of a log line in its text form: numbers as short as they go, true and false as words.
class LogText {
public:
    LogText(std::string_view text) : text_(text) {}
    LogText(const std::string& text) : text_(text) {}
    LogText(const char* text) : text_(text ? text : "nil") {}
    LogText(bool value) : text_(value ? "true" : "false") {}
    LogText(std::integral auto value) : text_(std::to_string(value)) {}
    LogText(double value);

    const std::string& text() const { return text_; }

private:
    std::string text_;
};

// While the flag is false, log() writes nothing. It is true until somebody sets it.
bool debugFlag();
void setDebugFlag(bool on);

enum class LogKind { Debug, Warning, Fault };
void writeLog(LogKind kind, std::initializer_list<LogText> values, std::string_view separator);

// One line for the developer, its values joined by ",".
template <class... Values>
void log(const Values&... values) {
    if (debugFlag()) writeLog(LogKind::Debug, {LogText(values)...}, ",");
}

// Something from outside went wrong: a file, the network, a message. Say what failed and what happens next.
// Written in a release too, so no secrets and no addresses with their query.
template <class... Values>
void warn(const Values&... values) {
    writeLog(LogKind::Warning, {LogText(values)...}, "");
}

// A mistake of our own, such as a wrong name in the code. Fails the running test; a release logs it and goes
// on.
template <class... Values>
void fault(const Values&... values) {
    writeLog(LogKind::Fault, {LogText(values)...}, "");
}

// Sends the lines elsewhere than to the standard error stream, and returns where they went before.
using LogWriter = std::function<void(LogKind kind, const std::string& line)>;
LogWriter setLogWriter(LogWriter writer);

}  // namespace host
