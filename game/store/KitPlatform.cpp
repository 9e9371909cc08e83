/*
 * Leads a player through the login of a store's kit and reports who he is. Each wish of the login
 * screen starts with ask(), which drops what the last one left behind. logIn() then opens the kit,
 * takeLogin() checks its answer, the login server is asked about the credentials, and takeAnswer()
 * passes the result to report(). asked_ tells for what the login is meant, and begun_ tells a
 * current answer from an outdated one.
 */
#include "game/store/KitPlatform.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Config.h"
#include "base/Strings.h"
#include "base/Timers.h"
#include "host/Log.h"
#include "net/IODefines.h"
#include "net/LoginData.h"
#include "net/statisticsManager.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr int mostTries = 3;
// Milliseconds. A player who types his password may take longer than this. Until he begins something else,
// his login still counts when it comes, for what it was meant.
constexpr double betweenTries = 1000, longestSilence = 15'000;

enum Code { NoAnswer = 2, UnknownIdentity = 11, FalseCredentials = 20 };

}  // namespace

// The base is initialised before habits_, so it reads the kit before the habits are moved away.
KitPlatform::KitPlatform(Habits habits) : KitUser(habits.kit), habits_(std::move(habits)) {}

std::vector<ServerCountry> KitPlatform::getServerList() const {
    return {{1, "KV_CHINA", "icon/nations/server_china.png", {{1, 1, 1, "KV_CHINA_1", true}}}};
}

// --- what the login screen asks ---

void KitPlatform::getLoginInfo(IdentityCallback known, bool) {
    // Has to come before later(), since ask() resets the timer that later() sets.
    ask(Asked::Identity, std::move(known));
    later(habits_.beforeLogin, [this] {
        sendLog("login");
        logIn();
    });
}

void KitPlatform::preLogin(const std::string& openid, int region, PreLoginCallback done) {
    // A player who is logged in already enters at once, and no kit is opened.
    if (!openid.empty() && isLoggedIn()) return done(openid, region, true);
    askForEntry(openid, region, std::move(done));
    logIn();
}

void KitPlatform::askForEntry(const std::string& openid, int region, PreLoginCallback done) {
    // known_ may still hold an older callback here. report() doesn't call it for an Entry.
    ask(Asked::Entry);
    entry_ = {openid, region, std::move(done)};
}

void KitPlatform::switchAccount(IdentityCallback changed) {
    ask(Asked::OtherAccount, std::move(changed));
    loginOut();
    logIn();
}

void KitPlatform::clearLoginWindow() {
    // Raises begun_ as well, so an answer that the kit still gives is ignored.
    ask(Asked::Nothing, nullptr);
    entry_ = {};
}

void KitPlatform::ask(Asked what) {
    asked_ = what;
    // Each login of the kit remembers this number, and its answer counts only while the number is
    // the same.
    ++begun_;
    later_.reset();
    request_.reset();
    endLogin();
}

void KitPlatform::ask(Asked what, IdentityCallback known) {
    ask(what);
    known_ = std::move(known);
}

void KitPlatform::report(const LoginAnswer& answer) {
    // asked_ and entry_ are cleared before the callbacks run, because these may begin another
    // login, which must not be wiped out afterwards.
    if (std::exchange(asked_, Asked::Nothing) != Asked::Entry) {
        if (const IdentityCallback known = known_) known(answer);  // copied: the call may replace it
        return;
    }
    const Entry entry = std::exchange(entry_, {});
    if (!answer.succeeded()) return entry.done("", 0, false);
    const std::string openid = answer.text("openid");
    // What the server leaves out is filled in from the request.
    entry.done(openid.empty() ? entry.openid : openid, regionOf(answer, entry.region), true);
}

// --- the kit's login, and what the login server says to it ---

void KitPlatform::logIn() {
    tries_ = 0;
    // The login screen shows its buttons only when it knows who the player is, or that nobody does.
    silence_ = setTimeout([this] { asked_ == Asked::Identity ? fail() : endLogin(); }, longestSilence);
    openLogin();
}

void KitPlatform::openLogin() {
    if (habits_.stopsShine) Login->adapt({.shines = false});
    overlay_.show(true);
    // Keeps the number by value, to compare it with the one that is current when the answer comes.
    const auto take = [this, begun = begun_](const host::NativeValue& answer) {
        if (begun == begun_) takeLogin(recordOf(answer));
    };
    if (openKit(once(take))) return;
    tellMissing();
    fail();
}

void KitPlatform::takeLogin(const JsonRecord& answer) {
    Login->adapt({.shines = true});
    // The player stayed with his account, so the wait ends and nothing is reported.
    if (asked_ == Asked::OtherAccount && hasStayed(answer)) return ask(Asked::Nothing);
    if (!hasLoggedIn(answer)) return later(habits_.beforeFailure, [this] { fail(); });
    const host::Query credentials = credentialsOf(answer);
    // This also holds for an empty list, which is why that is checked separately.
    const bool areWhole = std::ranges::none_of(credentials, [](auto& each) { return each.second.empty(); });
    if (!credentials.empty() && areWhole) {
        login_ = answer;
        return useLogin(credentials);
    }
    // The kit reported a login but gave incomplete credentials. The first two times it is opened
    // again after a second, the third time the login fails.
    if (++tries_ == mostTries) return fail();
    later(betweenTries, [this] { openLogin(); });
}

void KitPlatform::identify(const host::Query& credentials) {
    askServer("index.game", credentials, [this](const LoginAnswer& answer) { takeAnswer(answer); });
}

void KitPlatform::askServer(const std::string& request, const host::Query& query,
                            std::function<void(const LoginAnswer&)> answered) {
    request_ = LoginServer->ask(request, query, std::move(answered));
}

void KitPlatform::takeAnswer(const LoginAnswer& answer) {
    request_.reset();
    sendLog("loginResult");
    endLogin();
    if (answer.succeeded()) {
        identified(answer);
        LoginData->putAccount({answer.text("openid"), nameOf(answer), ""});
    } else {
        refused(answer);
    }
    // Comes last: the account is stored by then, and the callback may begin something new.
    report(answer);
}

// Only writes to the log. An unknown identity is passed over there, and report() hands on every
// refusal anyway.
void KitPlatform::refused(const LoginAnswer& answer) {
    const int code = answer.code();
    if (code == NoAnswer)
        host::log("net not work !");
    else if (code == FalseCredentials)
        host::log("platform verification failed!");
    else if (code != UnknownIdentity)
        host::log("_requestLoginInfoWithOpendid request failed:" + std::to_string(code));
}

void KitPlatform::endLogin() {
    silence_.reset();
    overlay_.hide();
}

std::string KitPlatform::storeIdOf(const LoginAnswer& answer) {
    // "360_77" gives "77", and a text without an underscore gives "".
    const std::vector<std::string> pieces = split(answer.text("mac"), "_");  // "360_77"
    return pieces.size() > 1 ? pieces[1] : "";
}

// There is one timer for all delays, so a new one takes the place of the last.
void KitPlatform::later(double milliseconds, std::function<void()> function) {
    later_ = setTimeout(std::move(function), milliseconds);
}

void KitPlatform::sendLog(const std::string& event) const {
    if (habits_.logs) statisticsManager->store(kit().text("getDeviceMode"), event);
}

std::string KitPlatform::lordRecord() {
    return nlohmann::json{{"roleId", Config->uid()},
                          {"roleName", UserData->name()},
                          {"roleLevel", UserData->level()},
                          {"zoneId", IODefines->region},
                          {"zoneName", IODefines->region}}
        .dump();
}

void KitPlatform::order(const host::Query& query, std::function<void(const LoginAnswer&)> ordered) const {
    // The cover is taken away before the caller hears of the order, so he can show something of
    // his own.
    const auto answered = [end = cover(), ordered = std::move(ordered)](const LoginAnswer& answer) {
        end({});
        ordered(answer);
    };
    // Not held in request_, so a login that begins meanwhile doesn't drop the order.
    LoginServer->ask(name + "/payOrder.game", query, whileAlive(answered)).keepForever();
}

}  // namespace korvalt
