#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "base/Listed.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// Opens a window by its name, for tables, and for code that can't include the window's class. All other code
// calls open<HarbourWindow>(…) instead.
//     openWindow("ItemWindow", {.tab = 2});
//     openWindow("GeneralsWindow", {.player = uid});
// Null for a window that this client doesn't have, as a newer table may name one: the player is told that it
// opens later.
Dialog* openWindow(std::string_view name, const WindowTarget& target = {});

// A window gives itself a name in its own .cpp, by which it can then be opened:
//     const NamedWindow named("HarbourWindow", opens<HarbourWindow>);
struct WindowOpener {
    std::string_view name;
    std::function<Dialog&(const WindowTarget&)> open;
};
using NamedWindow = Listed<WindowOpener>;

// Without a building in the target, the window is about the usual one.
template <class T, int usualBuilding = 0>
Dialog& opens(WindowTarget target) {
    if (target.building == 0) target.building = usualBuilding;
    return open<T>(target);
}

// All windows that have a name. Tests add others, or put their own in the place of one.
class WindowList {
public:
    using Open = std::function<Dialog&(const WindowTarget&)>;

    WindowList() {
        for (const WindowOpener& window : NamedWindow::all()) add(window.name, window.open);
    }
    void add(std::string_view name, Open opens) { windows_[std::string(name)] = std::move(opens); }
    template <class T>
    void add(std::string_view name) {
        add(name, opens<T>);
    }
    const std::map<std::string, Open, std::less<>>& all() const { return windows_; }

private:
    std::map<std::string, Open, std::less<>> windows_;
};

inline constinit Module<WindowList> Windows;

}  // namespace korvalt
