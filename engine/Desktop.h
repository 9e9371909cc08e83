#pragma once

#include <string>

namespace engine {

// Lets host::device() use the browser, the clipboard and the message boxes of the window system, and quit the
// game. Without a screen, only the clipboard and quitting work.
void joinDesktop(const std::string& title, bool headless);

}  // namespace engine
