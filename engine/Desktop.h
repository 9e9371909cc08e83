#pragma once

#include <string>

namespace engine {

// Gives host::device() the browser, the clipboard and the message boxes of the window system. Without a
// screen there is only a clipboard.
void joinDesktop(const std::string& title, bool headless);

}  // namespace engine
