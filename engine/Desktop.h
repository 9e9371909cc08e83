#pragma once

#include <string>

#include "host/SettingsTable.h"

struct SDL_Window;

namespace engine {

// The size of a window that fits with its frame into the free part of a screen. If it grows, it is larger on
// screens above 1080 pixels, up to twice as large.
host::ScreenSize fitWindow(host::ScreenSize wanted, bool grows, int screenHeight, host::ScreenSize free);
// Puts a window and its frame into the middle of the screen's free part: some desktops leave it behind a
// panel. How wide the frame is, they tell a moment after they have shown it.
void centreWindow(SDL_Window* window);

// Lets host::device() use the browser, the clipboard and the message boxes of the window system, and quit the
// game. Without a screen, only the clipboard and quitting work.
void joinDesktop(const std::string& title, bool headless);

}  // namespace engine
