#pragma once

#include <functional>
#include <string>

#include "base/Module.h"

namespace korvalt {

// What the game asks of the device, each system in its own way.
class DeviceServices {
public:
    // "android", "ios", "windows", or what else the system calls itself.
    std::string systemName() const;
    std::string getDeviceName() const;
    std::string getDeviceUUID() const;
    // Phones that need another clipping of lists.
    bool isMIPhone() const;

    // Plays the opening film, once for each key, until it ends or the player taps. Then the function is
    // called, or at once if there is nothing to play.
    void playMp4(const std::string& key, std::function<void()> then);
    // The player's id becomes the name under which push messages arrive.
    void setAlias();
    void setPasteboard(const std::string& text);
    void restart();
    bool createDir(const std::string& path);
};

inline constinit Module<DeviceServices> PlatformUtils;

}  // namespace korvalt
