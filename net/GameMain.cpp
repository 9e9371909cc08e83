/*
 * Runs the handshake with the game server. initServer connects with a line of credentials, and the
 * server's SseAuthState then leads to enter or to refuse. After entry the hub asks for the
 * player's state and waits for both city and resources before it tells ConnectServerManager that
 * the player can see them. A refusal goes back to the login screen.
 */
#include "net/GameMain.h"

#include "base/Config.h"
#include "base/Language.h"
#include "base/ServerTimeData.h"
#include "net/ConnectServerManager.h"
#include "net/Events.h"
#include "net/IODefines.h"
#include "net/Login.h"
#include "net/PlatformUtils.h"
#include "net/RequestManager.h"
#include "net/Transport.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

enum Refusal { PasswordExpired = 1, Kicked = 2, LowVersion = 3 };

}  // namespace

ConnectionHub::ConnectionHub() {
    hold(Transport->on([this](const pb::SseAuthState& answer) { initHandler(answer); }));
    hold(Transport->on<pb::SseCity>([this] { told(City); }));
    hold(Transport->on<pb::SseResource>([this] { told(Stores); }));
}

// Each part clears its bit: from 3, the city leaves 2 and the resources then leave 0, which
// reports once. Later updates find 0 already and return at once.
void ConnectionHub::told(int part) {
    if (awaited_ == 0) return;
    awaited_ &= ~part;
    if (awaited_ == 0) ConnectServerManager->stateTold();
}

void ConnectionHub::initServer() {
    // An earlier connection may have broken off between the two parts; its leftover bits must not
    // count for this one.
    awaited_ = 0;
    const LoginValues& login = *IODefines;
    const bool typed = login.superUser.mark;
    Transport->Connect(login.server, login.port,
                       "a," + (typed ? login.superUser.uid : Config->uid()) + "," +
                           (typed ? login.superUser.secret : login.secret) + "," + login.scriptVersion);
    Config->dispather.send(connecting);
}

void ConnectionHub::initHandler(const pb::SseAuthState& answer) {
    if (answer.pass())
        enter(answer);
    else
        refuse(answer);
    Config->dispather.send(loginResult, {.phase = 2, .pass = answer.pass()});
}

void ConnectionHub::enter(const pb::SseAuthState& answer) {
    ServerTimeData->reset(answer.servertime());
    ConnectServerManager->takeEntry();
    Config->dispather.send(stateComing);
    RequestManager->init();
    // Set before the request goes out, since told ignores parts that arrive while nothing is
    // awaited.
    awaited_ = City | Stores;
    Transport->Send(pb::SceInit());
}

void ConnectionHub::refuse(const pb::SseAuthState& answer) {
    // A copy, since the login screen begins with a reset of everything.
    const int reason = answer.type(), minutes = answer.leftmin();
    host::log("in server inithandler, password is not correct");
    host::log("in server inithandler, type is " + std::to_string(reason));
    // The login screen comes first, because its reset would also reach boxes opened before it.
    ConnectServerManager->login();
    if (reason == PasswordExpired) AlertMsg->showDialog("KV_PASSWORD_EXPIRED");
    if (reason == Kicked)
        AlertMsg->showDialog(minutes > 0 ? BoxText{"KV_KICKED", minutes} : BoxText{"KV_KICKED_BEFORE"});
    if (reason == LowVersion)
        AlertMsg->showDialog("KV_LOW_VERSION", {.cancel = [] { PlatformUtils->restart(); }});
    host::log("SseAuthState------------------pass failed!");
}

}  // namespace korvalt
