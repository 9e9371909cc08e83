#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>

#include "ui/DialogManager.h"

namespace korvalt {

// The windows by name, for whoever can't know them: folders below theirs, and tables. Who can, says
// open<HarbourWindow>(…) instead. The list itself stands in app/Windows.cpp.
class WindowList {
public:
    // A window that takes a number is told what it is about, such as the building that was tapped; 0 leaves
    // it to the window.
    using Open = std::function<Dialog&(int about)>;

    // Where it isn't told, it is about the usual.
    template <class T>
    void add(std::string_view name, int usual = 0) {
        add(name, [usual](int about) -> Dialog& {
            if constexpr (std::is_constructible_v<T, int>)
                return open<T>(about != 0 ? about : usual);
            else
                return open<T>();
        });
    }
    void add(std::string_view name, Open opens) { windows_[std::string(name)] = std::move(opens); }
    const std::map<std::string, Open, std::less<>>& all() const { return windows_; }

private:
    std::map<std::string, Open, std::less<>> windows_;
};

inline constinit Module<WindowList> Windows;

// Null for a window that isn't there yet; the player is told so.
Dialog* openWindow(std::string_view name, int about = 0);

}  // namespace korvalt
