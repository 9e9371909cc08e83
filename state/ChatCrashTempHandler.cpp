/*
 * Keeps the ids of suspected texts in a file of the player, written before and after each drawing
 * of new ones.
 */
#include "state/ChatCrashTempHandler.h"

namespace korvalt {
namespace {

constexpr const char* file = "ChatCrashMsgs";

}  // namespace

void ChatCrashTempHandler::init() {
    broken_ = Value::Record();
    const Value left = readUserFile(file);
    for (const auto& [id, value] : left.entries()) broken_[id] = true;
}

void ChatCrashTempHandler::render(const std::vector<std::string>& ids,
                                  const std::function<void()>& draw) const {
    if (ids.empty()) return draw();
    Value suspected = broken_;
    for (const std::string& id : ids) suspected[id] = true;
    // Must be written before draw() begins, as nothing below runs after a crash and the ids would
    // be lost.
    writeUserFile(file, suspected, host::SafeFrom::Crash);
    draw();
    writeUserFile(file, broken_, host::SafeFrom::Crash);
}

}  // namespace korvalt
