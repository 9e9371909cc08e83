#pragma once

#include <functional>
#include <string>

namespace host {

// What the client knows of the device and asks of its system. The functions that need a window are the
// engine's to fill in; until then they only log what was asked for.
struct Device {
    std::string systemName, systemVersion;
    std::string name, model;
    std::string language;  // its owner's, such as "en"; nothing when nobody knows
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
