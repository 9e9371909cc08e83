/*
 * Offers services of the device under one interface and picks the way to each by systemName(). On
 * Android they go through static-looking calls to one helper class, elsewhere mostly through
 * host::device() or the engine. The other methods compare with the exact lower-case names that
 * systemName() returns.
 */
#include "net/PlatformUtils.h"

#include <strings.h>

#include <utility>

#include "base/Config.h"
#include "base/LocalStore.h"
#include "base/Strings.h"
#include "engine/Video.h"
#include "host/Device.h"
#include "host/Files.h"
#include "host/NativeBridge.h"
#include "host/Settings.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

host::NativeAnswer callHelper(const std::string& method, const std::string& signature,
                              const host::NativeArguments& arguments = {}) {
    return host::callNative("com/quillmere/common/KorvaltHelper", {method, signature, arguments});
}

// Java method signatures: the parameters stand in parentheses and the result follows, V for
// nothing and Z for a boolean. They must match the helper's methods.
constexpr const char *givesText = "()Ljava/lang/String;", *takesText = "(Ljava/lang/String;)V",
                     *asksOfText = "(Ljava/lang/String;)Z";

}  // namespace

std::string DeviceServices::systemName() const {
    const std::string& name = host::device().systemName;
    // Three letters are enough, in either case: "Android OS" gives "android". An unlisted system
    // keeps its own name, without blanks.
    for (const char* known : {"android", "ios", "windows"})
        if (strncasecmp(name.c_str(), known, 3) == 0) return known;
    return trim(name);
}

std::string DeviceServices::getDeviceName() const {
    return systemName() == "android" ? trim(callHelper("getDeviceMode", givesText).value.text())
                                     : systemName();
}

std::string DeviceServices::getDeviceUUID() const {
    return systemName() == "android" ? trim(callHelper("getDeviceUUID", givesText).value.text()) : "unimpl";
}

bool DeviceServices::isMIPhone() const {
    const auto pieces = words(getDeviceName(), "_");
    // "Mi_4LTE" gives "Mi" and matches. An empty name may give no pieces, so that is checked
    // first.
    return !pieces.empty() && strcasecmp(pieces[0].c_str(), "mi") == 0;
}

void DeviceServices::playMp4(const std::string& key, std::function<void()> then) {
    if (LocalStore->getString(key + "mp4Bool") == "true") return then();
    const std::string film = "video/overture.mp4";
    // Takes over the callback, so from here on only seen() may be used. It stores the mark before
    // the game goes on.
    const auto seen = [key, then = std::move(then)] {
        LocalStore->put(key + "mp4Bool", "true");
        then();
    };
    if (systemName() != "android") return engine::playVideo(film, seen);
    callHelper("playVideo", takesText, {host::fullPath(film)});  // the game rests meanwhile
    // The helper's answer isn't looked at: whatever it was, the film counts as seen and the game
    // continues.
    seen();
}

void DeviceServices::setAlias() {
    // Windows gets no alias; systems other than these two take it through the device.
    if (systemName() == "android")
        callHelper("setAlias", takesText, {Config->uid()});
    else if (systemName() != "windows")
        host::device().setPushAlias(Config->uid());
}

void DeviceServices::setPasteboard(const std::string& text) {
    if (systemName() == "android")
        callHelper("copyText", takesText, {text});
    else
        host::device().setClipboard(text);
}

void DeviceServices::restart() {
    // The page must be opened before quitting. For the store "APPSTORE" its address ends in
    // "restartAPPSTORE.html".
    if (systemName() == "ios") {
        // There no program can start itself again, but a web page can start it.
        host::device().openAddress(host::settings().downloadUrl + "restart" + host::settings().store +
                                   ".html");
        host::device().quit();
    } else {
        host::device().restart();
    }
}

bool DeviceServices::createDir(const std::string& path) {
    if (path.empty() || systemName() != "android") return false;
    const host::NativeAnswer answer = callHelper("createDir", asksOfText, {path});
    // Only a call that failed is shown to the player; a helper that ran and answered false is
    // reported by the result alone.
    if (!answer.succeeded) AlertMsg->showFloatMsg("创建目录失败---->>" + answer.error);
    return answer.value.flag();
}

}  // namespace korvalt
