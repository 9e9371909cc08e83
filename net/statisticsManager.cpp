/*
 * Builds one line of text for each event and sends it to the login server as "event.game", without
 * using the answer. The lines from web carry the player's level, which follows the user data that
 * arrives from the game server and is -1 until then. The lines from startup share a random number
 * drawn in the constructor.
 */
#include "net/statisticsManager.h"

#include <algorithm>
#include <random>

#include "base/Strings.h"
#include "host/Clock.h"
#include "host/Device.h"
#include "host/Settings.h"
#include "net/IODefines.h"
#include "net/LoginServer.h"
#include "net/PlatformUtils.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"

namespace korvalt {
namespace {

void send(const std::string& line) {
    LoginServer->ask("event.game", {{"log", line}}, [](const LoginAnswer&) {}).keepForever();
}

std::string without(char unwanted, std::string text) {
    std::erase(text, unwanted);
    return trim(text);
}

}  // namespace

Statistics::Statistics() {
    std::random_device random;
    launch_ = std::to_string(std::uniform_int_distribution(std::int64_t{0}, host::getTime())(random));
    hold(Transport->on([this](const pb::SseUserData& user) { level_ = user.level(); }));
}

void Statistics::web(const std::string& event, const std::string& extra) {
    const host::Device& device = host::device();
    const std::string system = PlatformUtils->systemName();
    // Hyphens separate the fields, so they are taken out of the device's part: a model "A-1" is
    // sent as "A1".
    send(without('-', system + "_" + device.model + "_" + device.systemVersion) + "-korvalt-" +
         IODefines->openid + "-" + std::to_string(IODefines->region) + "-" + event + "-0-" +
         std::to_string(level_) + "-0-0-" + extra);
}

void Statistics::store(const std::string& device, const std::string& event) {
    send(PlatformUtils->systemName() + "-korvalt-" + device + "-1-" + event + "-0-1-0-0-0");
}

void Statistics::startup(const std::string& tag) {
    const host::Device& device = host::device();
    // Here underscores are the separators, so a device named "my_phone" is sent as "myphone".
    send(trim(device.systemName + "_" + without('_', device.name) + "_" + device.systemVersion + "_" +
              launch_ + "_" + host::settings().store + "_") +
         tag);
}

}  // namespace korvalt
