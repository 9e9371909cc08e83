/*
 * Finds a size and a place for the window on the desktop, and connects host::device() to SDL. A
 * headless run only gets the clipboard and quitting, and keeps the device's other settings.
 */
#include "engine/Desktop.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "host/Device.h"
#include "host/Log.h"
#include "host/MainThread.h"

namespace engine {

host::ScreenSize fitWindow(host::ScreenSize wanted, bool grows, int screenHeight, host::ScreenSize free) {
    constexpr double usualScreen = 1080, mostGrowth = 2;
    constexpr int frame = 60;  // more than it takes, which is only known once the window is shown
    const double growth = grows ? std::clamp(screenHeight / usualScreen, 1.0, mostGrowth) : 1;
    // The tightest limit wins and keeps the proportions. On a screen 1440 high, 600 × 1000 could
    // grow by 1.33, but 1260 free pixels allow (1260 - 60) / 1000 = 1.2, which gives 720 × 1200.
    const double scale = std::min(
        {growth, 1.0 * (free.width - frame) / wanted.width, 1.0 * (free.height - frame) / wanted.height});
    return {static_cast<int>(std::lround(wanted.width * scale)),
            static_cast<int>(std::lround(wanted.height * scale))};
}

void centreWindow(SDL_Window* window) {
    SDL_PumpEvents();
    int top, left, bottom, right, width, height;
    SDL_Rect free;
    if (SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right) != 0 ||
        SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &free) != 0)
        return;
    SDL_GetWindowSize(window, &width, &height);
    // SDL places the inside of the window, so the frame shifts it: with 1000 free, a height of
    // 700, 30 above and 10 below, it starts at 160, and 130 stay free on both sides.
    SDL_SetWindowPosition(window, free.x + (free.w + left - right - width) / 2,
                          free.y + (free.h + top - bottom - height) / 2);
}

void joinDesktop(const std::string& title, bool headless) {
    host::Device& device = host::device();
    device.setClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
    device.quit = [] {
        SDL_Event event{};
        event.type = SDL_QUIT;
        SDL_PushEvent(&event);
    };
    if (headless) return;
    // The first entry is the preferred one. The list belongs to the caller, who must free it.
    if (SDL_Locale* preferred = SDL_GetPreferredLocales()) {
        if (preferred->language) device.language = preferred->language;
        SDL_free(preferred);
    }
    device.openAddress = [](const std::string& address) {
        if (SDL_OpenURL(address.c_str()) != 0)
            host::warn("No browser opens, the game goes on: ", SDL_GetError());
    };
    device.showMessage = [title](const std::string& text, std::function<void()> confirmed) {
        if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr) != 0) {
            host::warn("No message box can be shown, taking \"", text, "\" as confirmed: ", SDL_GetError());
        }
        // Also done when no box could be shown, so that whatever waits for the confirmation goes
        // on.
        if (confirmed) host::post(std::move(confirmed));
    };
}

}  // namespace engine
