#include "host/Settings.h"

#include <cstdlib>

namespace host {

std::string Settings::homeFolder() {
    if (const char* folder = std::getenv("XDG_DATA_HOME")) return std::string(folder) + "/korvalt";
    const char* user = std::getenv("HOME");
    return std::string(user ? user : ".") + "/.local/share/korvalt";
}

Settings& settings() {
    static Settings settings;
    return settings;
}

}  // namespace host
