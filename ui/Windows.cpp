/*
 * Hands the target to the opener stored under a name; an unknown name ends in a floating message
 * and null.
 */
#include "ui/Windows.h"

#include "base/Language.h"
#include "ui/AlertMsg.h"

namespace korvalt {

Dialog* openWindow(std::string_view name, const WindowTarget& target) {
    const auto window = Windows->all().find(name);
    if (window == Windows->all().end()) {
        AlertMsg->showFloatMsg(phrase("KV_UNOPENED"));
        return nullptr;
    }
    return &window->second(target);
}

}  // namespace korvalt
