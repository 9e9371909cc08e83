#pragma once

#include <string>

namespace engine {

// Gives host::device() the browser, the clipboard and the message boxes of the window system, and the way to
// leave it. Without a screen there are only the clipboard and that way.
void joinDesktop(const std::string& title, bool headless);

}  // namespace engine
