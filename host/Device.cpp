#include "host/Device.h"

#include <spawn.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <vector>

#include "host/Log.h"

namespace host {

namespace {

// The main loop takes this signal as a wish to quit.
void quit() { raise(SIGTERM); }

// Starts this program anew, with the same options, and ends the running one.
void restart() {
    std::vector<std::string> options;
    std::ifstream line("/proc/self/cmdline");
    for (std::string option; std::getline(line, option, '\0');) options.push_back(option);
    std::vector<char*> arguments;
    for (std::string& option : options) arguments.push_back(option.data());
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addclosefrom_np(&files, 3);
    const int error = posix_spawn(nullptr, "/proc/self/exe", &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    if (error != 0) {
        warn("can't restart, going on");
    } else {
        device().quit();
    }
}

Device thisDevice() {
    utsname system{};
    uname(&system);
    Device device;
    device.systemName = system.sysname;
    device.systemVersion = system.release;
    device.name = device.model = system.machine;  // the name its owner gave it is nobody's business
    device.openAddress = [](const std::string& address) { log("open", address); };
    device.showMessage = [](const std::string& text, std::function<void()>) { warn("message box: ", text); };
    device.setClipboard = [](const std::string&) { log("clipboard set"); };
    device.setPushAlias = [](const std::string&) { log("push alias set"); };
    device.quit = quit;
    device.restart = restart;
    return device;
}

}  // namespace

Device& device() {
    static Device device = thisDevice();
    return device;
}

}  // namespace host
