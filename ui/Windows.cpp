#include "ui/Windows.h"

namespace korvalt {

Dialog* openWindow(std::string_view name) {
    const auto window = Windows->all().find(name);
    if (window == Windows->all().end()) return nullptr;
    return &DialogManager->showPopUp(window->second());
}

}  // namespace korvalt
