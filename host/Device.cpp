#include "host/Device.h"

#include <strings.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <vector>

#include "host/Log.h"

namespace host {

namespace {

void quit() { raise(SIGTERM); }

// Starts the program again with the same options. It stays the same process, so that a script that waits for
// its end goes on waiting.
void startAnew() {
    std::vector<std::string> options;
    std::ifstream line("/proc/self/cmdline");
    for (std::string option; std::getline(line, option, '\0');) options.push_back(option);
    std::vector<char*> arguments;
    for (std::string& option : options) arguments.push_back(option.data());
    arguments.push_back(nullptr);

    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
    execv("/proc/self/exe", arguments.data());
    warn("can't start anew");
}

void restart() {
    std::atexit(startAnew);
    device().quit();
}

Device thisDevice() {
    utsname system{};
    uname(&system);
    Device device;
    device.systemName = system.sysname;
    device.systemVersion = system.release;
    device.name = device.model = system.machine;  // not the name that the owner gave it, which is private
    device.openAddress = [](const std::string& address) { log("open", address); };
    device.showMessage = [](const std::string& text, std::function<void()>) { warn("message box: ", text); };
    device.setClipboard = [](const std::string&) { log("clipboard set"); };
    device.setPushAlias = [](const std::string&) { log("push alias set"); };
    device.quit = quit;
    device.restart = restart;
    return device;
}

}  // namespace

// Systems add words of their own, such as "Android OS".
bool Device::isAndroid() const { return strncasecmp(systemName.c_str(), "and", 3) == 0; }

Device& device() {
    static Device device = thisDevice();
    return device;
}

}  // namespace host
