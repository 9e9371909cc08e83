#include "net/ConnectServerManager.h"

#include <algorithm>
#include <cctype>

#include "base/Config.h"
#include "base/Language.h"
#include "base/LocalStore.h"
#include "base/Strings.h"
#include "base/Timers.h"
#include "engine/Audio.h"
#include "engine/Stage.h"
#include "host/Clock.h"
#include "host/Settings.h"
#include "net/Events.h"
#include "net/GameMain.h"
#include "net/IODefines.h"
#include "net/LoginData.h"
#include "net/LoginServer.h"
#include "net/PlatformManager.h"
#include "net/PlatformUtils.h"
#include "net/RequestManager.h"
#include "net/Transport.h"
#include "net/statisticsManager.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

// Milliseconds. The player's whole state may take longer than one answer.
constexpr double beforeConnecting = 700, betweenTries = 1000, longestSilence = 8000, longestState = 20000;

enum RoleCode { StopServe = 16, NoRole = 101, NameTaken = 204, NameForbidden = 15001 };

std::string tipOf(int code) {
    switch (code) {
        case LoginAnswer::noAnswer:
            return "SocketCloseTip";
        case 10:
        case 11:
        case 12:
        case 103:
            return "KV_LOGIN_ERROR_" + std::to_string(code);
        default:
            return "";
    }
}

// Whether this is a host name or an IP address. An IPv6 address may stand in brackets.
bool isHost(std::string_view name) {
    if (name.starts_with('[') && name.ends_with(']')) name = name.substr(1, name.size() - 2);
    return !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char c) {
        return c < 128 && (std::isalnum(c) || c == '.' || c == '-' || c == '_' || c == ':');
    });
}

// Moves the region to the front of the list. One that isn't in the list yet goes to its end.
std::string withRegion(const std::string& lastLogins, const std::string& region) {
    std::vector<std::string> regions = words(lastLogins, "_");
    const auto known = std::find(regions.begin(), regions.end(), region);
    if (known == regions.end())
        regions.push_back(region);
    else
        std::rotate(regions.begin(), known, known + 1);
    std::string list;
    for (const std::string& each : regions) list += (list.empty() ? "" : "_") + each;
    return list;
}

// Lords of two regions may have the same id. The one who came first on this device keeps his files under the
// plain id; the other's files carry his region too.
bool setLord(const std::string& uid, int region) {
    const std::string key = uid + "home", here = std::to_string(region);
    if (LocalStore->getString(key).empty()) LocalStore->put(key, here);
    return Config->setUid(uid, LocalStore->getString(key) == here ? "" : "@" + here);
}

}  // namespace

ConnectionControl::ConnectionControl(Modules& modules) : modules_(modules) {
    watch(Transport->lost, [this](const char* reason) { reconnect(reason); });
    watch(Transport->opened, [this] { reached(); });
}

void ConnectionControl::closeWindows() {
    DialogManager->closeAll();
    RequestManager->reset();
}

void ConnectionControl::restoreOriginal() {
    // Otherwise windows would go on showing what the models have forgotten.
    closeWindows();
    modules_.restoreOriginal();
    Config->dispather.send(forgotten);
}

void ConnectionControl::login() {
    // A login that is still under way must not bring the player into the game behind the login screen.
    giveUp();
    restoreOriginal();
    entry_ = Entry::LoginScreen;
    lost_ = broken_ = false;
    engine::stage().audio().pauseMusic();
    Login->open();
}

void ConnectionControl::relogin() {
    PlatformManager->currentPlatform().loginOut();
    login();
}

void ConnectionControl::connectLoginServer(const std::string& openid, int region) {
    if (openid.empty() || region <= 0) return host::warn("login param error!");
    askForRole({openid, region});
}

void ConnectionControl::changeRegion(int region) {
    Login->showLoading(true);
    connectLoginServer(IODefines->openid, region);
}

void ConnectionControl::comeBack() {
    if (Login->opened()) return;
    Transport->Dispose();
    // Windows stay open. But after a loss one of them may be asking the player what to do, so then they
    // close.
    if (std::exchange(lost_, true)) closeWindows();
    waitForEntry();
    connectLoginServer(IODefines->openid, IODefines->region);
}

void ConnectionControl::askForRole(const Role& role, host::Query more) {
    Config->dispather.send(loginServerBegin);
    host::Query query = {{"openid", role.openid},
                         {"region", std::to_string(role.region)},
                         {"device", PlatformUtils->systemName()},
                         {"mid", IODefines->mid},
                         {"platform", host::settings().store}};
    query.insert(query.end(), more.begin(), more.end());
    roleAsked_ = host::getTimer();
    roleRequest_ = LoginServer->ask("login.game", query, [this, role](const LoginAnswer& answer) {
        if (answer.succeeded())
            takeRole(role, answer);
        else
            refuseRole(role, answer);
    });
}

void ConnectionControl::takeRole(const Role& role, const LoginAnswer& answer) {
    const std::string server = answer.text("server"), id = answer.text("id");
    const int port = answer.number("port");
    // These values become an address and parts of file names.
    if (!isHost(server) || port < 1 || port > 65535 || !SharedState::isUid(id)) {
        host::warn("the login server names no usable game server, the login is refused");
        return refuseRole(role, LoginAnswer(""));
    }
    if (role.isNew) statisticsManager->web("CreateRole_OK", PlatformUtils->getDeviceName());
    const std::string region = std::to_string(role.region);
    LocalStore->put(role.openid + region, toJson({{"openid", role.openid}, {"region", region}}));
    if (waiting_) wait(longestSilence);  // the next answer gets its own time
    // The login server may still have to tell the game server about this login, so the client waits a moment
    // before it connects. The time that the answer took counts: on a slow network, connecting takes as long
    // again.
    const double waited = host::getTimer() - roleAsked_;
    connecting_ = setTimeout(
        [this, role, answer] {
            LoginValues& login = *IODefines;
            const bool isHere = answer.text("id") == Config->uid() && role.region == login.region;
            if (entry_ == Entry::Game && !isHere) leaveCity();
            setLord(answer.text("id"), role.region);
            login.openid = role.openid;
            login.region = role.region;
            login.server = answer.text("server");
            login.port = answer.text("port");
            login.secret = answer.text("secret");
            connectGameServer();
        },
        std::max(0., beforeConnecting - waited));
    Login->closeRoleWindow();
}

void ConnectionControl::leaveCity() {
    restoreOriginal();
    lost_ = true;
    waitForEntry();
}

void ConnectionControl::refuseRole(const Role& role, const LoginAnswer& answer) {
    const int code = answer.code();
    if (code == StopServe) {
        const std::string content = answer.text("content"),
                          notice = content.empty() ? phrase("KV_STOP_SERVE") : content;
        // The notice is about another region, which the player hasn't entered.
        if (entry_ == Entry::Game && role.region != IODefines->region)
            AlertMsg->showDialog(notice, {.title = phrase("KV_STOP_SERVE.title")});
        else
            Login->showStopServeView(notice);
    }
    if (code == NoRole) createRole(role);
    if (code == NameTaken || code == NameForbidden) Login->handleInvalidName(code);
    Config->dispather.send(loginResult, {.phase = 1, .pass = false});
    // The login screen finds out who the player is, as at the start; he may get another identity.
    if (code == LoginAnswer::unknownIdentity) login();
    // The network may need a moment, and the last login is still valid at the game server.
    if (waiting_ && code == LoginAnswer::noAnswer) return tryAgain();
    if (const std::string tip = tipOf(code); !tip.empty()) AlertMsg->showFloatMsg(phrase(tip));
    if (!waiting_) {
        Login->showLoading(false);
    } else if (code == StopServe || code == NoRole) {
        // The player has been told already. If he stays and the connection breaks again, that counts as a new
        // loss.
        giveUp();
        lost_ = false;
    } else {
        giveUpWaiting();
    }
}

void ConnectionControl::createRole(Role role) {
    role.isNew = true;
    Login->createRole([this, role](const std::string& name) {
        statisticsManager->web("CreateRole_request", PlatformUtils->getDeviceName());
        if (entry_ == Entry::Game) Login->showLoading(true);
        askForRole(role,
                   {{"roleName", name}, {"icon", "yuandunqishi"}, {"device", PlatformUtils->systemName()}});
    });
}

void ConnectionControl::connectAsDeveloper(const std::string& openid, int region) {
    const host::Settings& settings = host::settings();
    const std::size_t colon = settings.developerServer.rfind(':');
    LoginValues& login = *IODefines;
    const auto& typed = login.superUser;
    if (colon == std::string::npos || !setLord(typed.mark ? typed.uid : settings.developerUid, region))
        return host::warn("the settings name no game server and no id for developers");
    login.openid = openid;
    login.region = region;
    login.server = settings.developerServer.substr(0, colon);
    login.port = settings.developerServer.substr(colon + 1);
    login.secret = settings.developerSecret;
    connectGameServer();
}

void ConnectionControl::connectGameServer() {
    LocalStore->put(ownKey("provPassport"), "true");
    GameMain->initServer();
}

void ConnectionControl::takeEntry() {
    LoginData->putRegion(IODefines->openid, IODefines->region);
    LocalStore->put("lastLoginList",
                    withRegion(LocalStore->getString("lastLoginList"), std::to_string(IODefines->region)));
    entry_ = Entry::Game;
    if (waiting_) wait(longestState);
    PlatformUtils->setAlias();
    Config->dispather.send(entryGameOk);
}

void ConnectionControl::stateTold() {
    lost_ = false;
    waiting_.reset();
    Login->showLoading(false);
    Login->close();
    if (std::exchange(broken_, false)) AlertMsg->showFloatMsg(phrase("SocketBackTip"));
}

void ConnectionControl::reconnect(const std::string& reason) {
    host::log("connection lost", reason);
    Config->dispather.send(disconnected);
    // There is nothing to lose yet, and the login screen has a time limit of its own.
    if (entry_ == Entry::LoginScreen) return;
    if (Login->opened()) {
        // The player was being let in, and the login screen still waits for a state that will never come.
        login();
        AlertMsg->showFloatMsg(phrase("SocketCloseTip"));
        return;
    }
    broken_ = true;
    if (!std::exchange(lost_, true)) return reconnectSilently();
    // The connection broke again while it was being restored. A timeout doesn't end the current try, and when
    // no wait is running, the player is already being asked.
    if (waiting_ && reason != "timeout") tryAgain();
}

void ConnectionControl::tryAgain() {
    connecting_ = setTimeout([this] { connectGameServer(); }, betweenTries);
}

// On a slow line the server's answer may take as long as the break did, so the wait begins anew when the
// server is reached. It does so only once, since a server may also hang up each time.
void ConnectionControl::reached() {
    if (waiting_ && !std::exchange(reached_, true)) wait(longestSilence);
}

void ConnectionControl::reconnectSilently() {
    roleRequest_.reset();
    Transport->Dispose();
    // Windows stay, with all that was typed there.
    RequestManager->reset();
    waitForEntry();
    connectGameServer();
}

void ConnectionControl::waitForEntry() {
    Login->showLoading(true);
    reached_ = false;
    wait(longestSilence);
}

void ConnectionControl::wait(double milliseconds) {
    waiting_ = setTimeout([this] { giveUpWaiting(); }, milliseconds);
}

void ConnectionControl::giveUpWaiting() {
    giveUp();
    AlertMsg->showDialog(
        "SocketCloseReconnectFailedTip",
        {.ok = [this] { reconnectSilently(); }, .cancel = [this] { relogin(); }, .layer = Layer::Top});
}

void ConnectionControl::giveUp() {
    waiting_.reset();
    roleRequest_.reset();
    connecting_.reset();
    Transport->Dispose();
    Login->showLoading(false);
}

Subscription ConnectionControl::changeAccount(const std::string& account, const std::string& password,
                                              std::function<void(const LoginAnswer&)> answered) {
    return LoginServer->ask("index.game", {{"act", account}, {"pwd", password}},
                            [account, password, answered = std::move(answered)](const LoginAnswer& answer) {
                                if (answer.code() == 0) {
                                    LoginData->putAccount({answer.text("openid"), account, password});
                                    LoginData->putIdentity(answer);
                                } else if (answer.code() == LoginAnswer::noAnswer) {
                                    AlertMsg->showFloatMsg(phrase("SocketCloseTip"));
                                } else {
                                    AlertMsg->showDialog("KV_LOGIN_ACCOUNT_UNEXIST");
                                }
                                answered(answer);
                            });
}

}  // namespace korvalt
