#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "ui/DialogManager.h"

namespace korvalt {

// The windows by name, for whoever can't know them: folders below theirs, and tables. Who can, says
// open<HarbourWindow>(…) instead. The list itself stands in app/Windows.cpp.
class WindowList {
public:
    using Make = std::function<std::unique_ptr<Dialog>()>;

    template <class T>
    void add(std::string_view name) {
        windows_[std::string(name)] = [] { return std::make_unique<T>(); };
    }
    const std::map<std::string, Make, std::less<>>& all() const { return windows_; }

private:
    std::map<std::string, Make, std::less<>> windows_;
};

inline constinit Module<WindowList> Windows;

// Null for a window that isn't there yet; the player is told so.
Dialog* openWindow(std::string_view name);

}  // namespace korvalt
