#include "game/store/KitPlatform.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Config.h"
#include "base/Language.h"
#include "base/Timers.h"
#include "host/Log.h"
#include "net/IODefines.h"
#include "net/LoginData.h"
#include "net/statisticsManager.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr int mostTries = 3;
// Milliseconds. A player who types his password takes longer, and is heard all the same.
constexpr double betweenTries = 1000, longestSilence = 15'000;

enum Code { NoAnswer = 2, UnknownIdentity = 11, FalseCredentials = 20 };

void tellMissing() { AlertMsg->showFloatMsg(text("KV_STORE_SILENT")); }

}  // namespace

Buyer Buyer::now() { return {Config->uid(), IODefines->openid, IODefines->region}; }

KitPlatform::KitPlatform(Habits habits) : habits_(std::move(habits)), kit_(habits_.kit) {}

std::vector<ServerCountry> KitPlatform::getServerList() const {
    return {{1, "KV_CHINA", "icon/nations/server_china.png", {{1, 1, 1, "KV_CHINA_1", true}}}};
}

// --- what the login screen asks ---

void KitPlatform::getLoginInfo(IdentityCallback known, bool) {
    ask(Asked::Identity, std::move(known));
    later(habits_.beforeLogin, [this] {
        sendLog("login");
        logIn();
    });
}

void KitPlatform::preLogin(const std::string& openid, int region, PreLoginCallback done) {
    if (!openid.empty() && isLoggedIn()) return done(openid, region, true);
    askForEntry(openid, region, std::move(done));
    logIn();
}

void KitPlatform::askForEntry(const std::string& openid, int region, PreLoginCallback done) {
    asked_ = Asked::Entry;
    entry_ = {openid, region, std::move(done)};
}

void KitPlatform::switchAccount(IdentityCallback changed) {
    ask(Asked::OtherAccount, std::move(changed));
    loginOut();
    logIn();
}

void KitPlatform::clearLoginWindow() {
    ask(Asked::Nothing, nullptr);
    entry_ = {};
    overlay_.hide();
    for (Subscription* waiting : {&later_, &silence_, &request_}) waiting->reset();
}

void KitPlatform::ask(Asked what, IdentityCallback known) {
    asked_ = what;
    known_ = std::move(known);
}

void KitPlatform::report(const LoginAnswer& answer) {
    if (std::exchange(asked_, Asked::Nothing) != Asked::Entry) {
        if (const IdentityCallback known = known_) known(answer);  // a copy, since it may ask anew
        return;
    }
    const Entry entry = std::exchange(entry_, {});
    if (!answer.succeeded()) return entry.done("", 0, false);
    const std::string openid = answer.text("openid");
    entry.done(openid.empty() ? entry.openid : openid, regionOf(answer, entry.region), true);
}

// --- the kit's login, and what the login server says to it ---

void KitPlatform::logIn() {
    tries_ = 0;
    silence_ = setTimeout([this] { fail(); }, longestSilence);
    openLogin();
}

void KitPlatform::openLogin() {
    if (habits_.stopsShine) Login->adapt({.shines = false});
    overlay_.show(true);
    if (openKit(once([this](const host::NativeValue& answer) { takeLogin(recordOf(answer)); }))) return;
    tellMissing();
    fail();
}

void KitPlatform::takeLogin(const JsonRecord& answer) {
    Login->adapt({.shines = true});
    if (!hasLoggedIn(answer)) return later(habits_.beforeFailure, [this] { fail(); });
    const host::Query credentials = credentialsOf(answer);
    const bool areWhole = std::ranges::none_of(credentials, [](auto& each) { return each.second.empty(); });
    if (!credentials.empty() && areWhole) return useLogin(credentials);
    if (++tries_ == mostTries) return fail();
    later(betweenTries, [this] { openLogin(); });
}

void KitPlatform::identify(const host::Query& credentials) {
    request_ = LoginServer->ask("index.game", credentials,
                                [this](const LoginAnswer& answer) { takeAnswer(answer); });
}

void KitPlatform::takeAnswer(const LoginAnswer& answer) {
    sendLog("loginResult");
    silence_.reset();
    overlay_.hide();
    if (answer.succeeded()) {
        identified(answer);
        LoginData->putAccount({answer.text("openid"), nameOf(answer), ""});
    } else {
        refused(answer);
    }
    report(answer);
}

void KitPlatform::refused(const LoginAnswer& answer) {
    const int code = answer.code();
    if (code == NoAnswer)
        host::log("net not work !");
    else if (code == FalseCredentials)
        host::log("platform verification failed!");
    else if (code != UnknownIdentity)
        host::log("_requestLoginInfoWithOpendid request failed:" + std::to_string(code));
}

void KitPlatform::fail() {
    silence_.reset();
    overlay_.hide();
    reportNobody();
}

void KitPlatform::later(double milliseconds, std::function<void()> function) {
    later_ = setTimeout(std::move(function), milliseconds);
}

void KitPlatform::sendLog(const std::string& event) const {
    if (habits_.logs) statisticsManager->store(kit_.text("getDeviceMode"), event);
}

std::string KitPlatform::lordRecord() {
    return nlohmann::json{{"roleId", Config->uid()},
                          {"roleName", UserData->name()},
                          {"roleLevel", UserData->level()},
                          {"zoneId", IODefines->region},
                          {"zoneName", IODefines->region}}
        .dump();
}

// --- purchases ---

host::NativeCallback KitPlatform::cover(Told told, double longest, std::function<void()> late) const {
    struct Cover {
        RequestLoading overlay;
        Subscription late;
    };
    // The kit's callback alone holds it: without a kit it is gone at once.
    const auto cover = std::make_shared<Cover>();
    cover->overlay.show(true);
    const auto hide = [cover = std::weak_ptr(cover), late = std::move(late)] {
        if (const auto shown = cover.lock()) shown->overlay.hide();
        if (late) late();
    };
    if (longest != untilTold) cover->late = setTimeout(hide, longest);
    return once([cover, told = std::move(told)](const host::NativeValue& answer) {
        cover->late.reset();
        cover->overlay.hide();
        if (told) told(answer);
    });
}

void KitPlatform::sell(const std::string& method, const std::string& signature,
                       const host::NativeArguments& arguments) const {
    if (!kit_.call(method, signature, arguments)) tellMissing();
}

host::NativeCallback KitPlatform::once(Told told) const {
    return whileAlive([told = std::make_shared<Told>(std::move(told))](const host::NativeValue& value) {
        if (const Told function = std::exchange(*told, nullptr)) function(value);
    });
}

}  // namespace korvalt
