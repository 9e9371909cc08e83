#pragma once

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

    // The opening video, once for each key.
    void playMp4(const std::string& key);
    // The player's id becomes the name under which push messages arrive.
    void setAlias();
    void setPasteboard(const std::string& text);
    void restart();
    bool createDir(const std::string& path);
};

inline constinit Module<DeviceServices> PlatformUtils;

}  // namespace korvalt
