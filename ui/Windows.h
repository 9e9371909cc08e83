#pragma once

#include <functional>
#include <map>
#include <memory>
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
    using Make = std::function<std::unique_ptr<Dialog>(int about)>;

    template <class T>
    void add(std::string_view name) {
        windows_[std::string(name)] = [](int about) {
            if constexpr (std::is_constructible_v<T, int>)
                return std::make_unique<T>(about);
            else
                return std::make_unique<T>();
        };
    }
    const std::map<std::string, Make, std::less<>>& all() const { return windows_; }

private:
    std::map<std::string, Make, std::less<>> windows_;
};

inline constinit Module<WindowList> Windows;

// Null for a window that isn't there yet; the player is told so.
Dialog* openWindow(std::string_view name, int about = 0);

}  // namespace korvalt
