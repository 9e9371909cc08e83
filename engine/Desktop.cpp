#include "engine/Desktop.h"

#include <SDL.h>

#include <utility>

#include "host/Device.h"
#include "host/Log.h"
#include "host/MainThread.h"

namespace engine {

void joinDesktop(const std::string& title, bool headless) {
    host::Device& device = host::device();
    device.setClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
    device.quit = [] {
        SDL_Event event{};
        event.type = SDL_QUIT;
        SDL_PushEvent(&event);
    };
    if (headless) return;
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
        if (confirmed) host::post(std::move(confirmed));
    };
}

}  // namespace engine
