#pragma once

#include <functional>
#include <string>

namespace host {

// What the client knows of the device, and what it can ask its system to do. The engine replaces the
// functions that need a window; until then they only log the call.
struct Device {
    std::string systemName, systemVersion;
    std::string name, model;
    std::string language;  // the owner's, such as "en"; empty when unknown
    bool isAndroid() const;

    // Shows a page in the system's browser.
    std::function<void(const std::string& address)> openAddress;
    // Shows a system dialog. The function runs on the main thread when the player confirms.
    std::function<void(const std::string& text, std::function<void()> confirmed)> showMessage;
    std::function<void(const std::string& text)> setClipboard;
    // The name under which the push service reaches this player.
    std::function<void(const std::string& alias)> setPushAlias;

    std::function<void()> quit;
    std::function<void()> restart;
};

Device& device();

}  // namespace host
