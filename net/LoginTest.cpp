#include <cstdlib>

#include "base/LocalStore.h"
#include "base/ServerTimeData.h"
#include "host/Settings.h"
#include "host/testing/LogCapture.h"
#include "net/ConnectServerManager.h"
#include "net/Events.h"
#include "net/IODefines.h"
#include "net/LoginData.h"
#include "net/PlatformManager.h"
#include "net/Transport.h"
#include "net/statisticsManager.h"
#include "net/testing/NetTest.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"

namespace korvalt {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

const std::string goodRole =
    R"({"ret":"1","id":"1017","server":"10.0.0.1","port":8081,"secret":"s3cret","sid":"5"})";

struct LoginTest : NetTest {
    LoginTest() {
        host::settings().loginUrl = "https://login.test/";
        PlatformManager->init("");
        Config->singleDispather.watch(entryGameOk, [this] { ++entries; }).keepForever();
        ConnectServerManager->login();
        watchResult();
        screens.take();
    }

    // The bus forgets it with each login.
    void watchResult() {
        result = Config->dispather.watch(loginResult, [this](LoginResult r) {
            screens.shown.push_back((r.pass ? "passed " : "refused ") + std::to_string(r.phase));
        });
    }

    void sendAuthState(bool pass, int type = 0, int minutes = 0) {
        pb::SseAuthState state;
        state.set_pass(pass);
        state.set_type(type);
        state.set_leftmin(minutes);
        state.set_servertime(1'600'000'000);
        server.send(state);
    }
    void authenticate() {
        ConnectServerManager->connectLoginServer("guest", 5);
        loginServer.answer(goodRole);
        wait(720);
        server.open();
        sendAuthState(true);
    }
    void enter() {
        authenticate();
        server.send(pb::SseResource());
        screens.take();
        server.heard.clear();
    }

    int entries = 0;
    Subscription result;
};

TEST_F(LoginTest, FromTheLoginServerIntoTheGame) {
    LocalStore->put("1017mailId", "815");
    LocalStore->put("lastLoginList", "3_5_7");
    ConnectServerManager->connectLoginServer("guest", 5);
    EXPECT_THAT(loginServer.heard,
                ElementsAre("login.game openid=guest&region=5&device=Linux&mid=&platform="));
    loginServer.answer(goodRole);
    wait(600);
    EXPECT_FALSE(server.connected());
    wait(120);
    EXPECT_THAT(server.addresses, ElementsAre("ws://10.0.0.1:8081"));
    server.open();
    sendAuthState(true);
    EXPECT_THAT(server.heard,
                ElementsAre("a,1017,s3cret,0.0.0.0", "SceRewardMailLoad", "SceLoadMail", "SceInit"));
    EXPECT_EQ(entries, 1);
    EXPECT_EQ(ServerTimeData->serverNowTimeS(), 1'600'000'000);
    EXPECT_EQ(LocalStore->getString("lastLoginList"), "5_3_7");
    EXPECT_EQ(LoginData->getRegion("guest"), 5);
    EXPECT_TRUE(screens.loginOpen);
    server.send(pb::SseResource());
    EXPECT_FALSE(screens.loginOpen);
    EXPECT_THAT(screens.take(), ElementsAre("passed 2", "login closed"));
    server.send(pb::SseResource());
    EXPECT_THAT(screens.take(), IsEmpty());
}

TEST_F(LoginTest, TheLoginServerRefuses) {
    const struct {
        std::string answer;
        std::vector<std::string> shown;
    } cases[] = {
        {"", {"toast SocketCloseTip", "refused 1"}},
        {"<html>", {"toast SocketCloseTip", "refused 1"}},
        {R"({"id":"17"})", {"toast SocketCloseTip", "refused 1"}},
        {R"({"ret":"10"})", {"toast KV_LOGIN_ERROR_10", "refused 1"}},
        {R"({"ret":16,"content":"until 5 pm"})", {"closed until 5 pm", "refused 1"}},
        {R"({"ret":204})", {"bad name 204", "refused 1"}},
        {R"({"ret":77})", {"refused 1"}},
        {R"({"ret":-1})", {"refused 1"}},
        {R"({"ret":0,"id":"../x","server":"a","port":1})", {"toast SocketCloseTip", "refused 1"}},
        {R"({"ret":0,"id":"17","server":"a/b@c","port":1})", {"toast SocketCloseTip", "refused 1"}},
        {R"({"ret":0,"id":"17","server":"a","port":"80/x"})", {"toast SocketCloseTip", "refused 1"}},
    };
    for (const auto& [answer, shown] : cases) {
        ConnectServerManager->connectLoginServer("guest", 5);
        loginServer.answer(answer);
        EXPECT_EQ(screens.take(), shown) << answer;
        wait(1000);
        EXPECT_FALSE(server.connected()) << answer;
    }
}

TEST_F(LoginTest, ANewRoleNeedsANameThatTheServerTakes) {
    ConnectServerManager->connectLoginServer("guest", 5);
    loginServer.answer(R"({"ret":101})");
    loginServer.heard.clear();
    screens.nameChosen("Ada & Bo");
    EXPECT_THAT(loginServer.heard, ElementsAre(HasSubstr("event.game"),
                                               "login.game openid=guest&region=5&device=Linux&mid=&platform="
                                               "&roleName=Ada & Bo&icon=yuandunqishi&device=Linux"));
    EXPECT_THAT(loginServer.heard[0], HasSubstr("-CreateRole_request-0--1-0-0-Linux"));
    loginServer.answer("");  // the event's
    loginServer.answer(R"({"ret":204})");
    screens.nameChosen("Bo");
    loginServer.answer("");
    loginServer.answer(goodRole);
    EXPECT_THAT(loginServer.heard.back(), HasSubstr("CreateRole_OK"));
    EXPECT_FALSE(screens.nameChosen);
}

TEST_F(LoginTest, TheGameServerRefuses) {
    const struct {
        int type;
        std::vector<std::string> shown;
    } cases[] = {
        {1, {"login", "toast KV_PASSWORD_EXPIRED"}},
        {2, {"login", "box KV_KICKED"}},
        {3, {"login", "box KV_LOW_VERSION"}},
        {4, {"login"}},
    };
    for (const auto& [type, shown] : cases) {
        ConnectServerManager->connectLoginServer("guest", 5);
        loginServer.answer(goodRole);
        wait(720);
        server.open();
        screens.take();
        sendAuthState(false, type, 30);
        EXPECT_EQ(screens.take(), shown) << type;
        EXPECT_FALSE(server.connected()) << type;
    }
}

// One word a step: what happens to the connection, or what the player does. Behind it what is to be seen
// then.
TEST_F(LoginTest, AfterALossTheGameComesBackOrAsks) {
    const struct {
        const char* what;
        std::vector<std::pair<std::string, std::vector<std::string>>> steps;
        bool connected, loading, loginOpen;
    } cases[] = {
        {"a silent reconnect", {{"close", {}}, {"accept", {"passed 2"}}, {"9s", {}}}, true, false, false},
        {"while it runs", {{"close", {}}}, true, true, false},
        {"it fails at once, and the player hears of it in time",
         {{"close", {}}, {"fail", {}}, {"7s", {}}, {"2s", {"box SocketCloseReconnectFailedTip"}}},
         false,
         false,
         false},
        {"the player tries again",
         {{"close", {}}, {"9s", {"box SocketCloseReconnectFailedTip"}}, {"ok", {}}, {"accept", {"passed 2"}}},
         true,
         false,
         false},
        {"and again",
         {{"close", {}},
          {"9s", {"box SocketCloseReconnectFailedTip"}},
          {"ok", {}},
          {"9s", {"box SocketCloseReconnectFailedTip"}}},
         false,
         false,
         false},
        {"or gives up",
         {{"close", {}}, {"9s", {"box SocketCloseReconnectFailedTip"}}, {"cancel", {"login"}}},
         false,
         false,
         true},
        {"after the next entry all begins anew",
         {{"close", {}}, {"accept", {"passed 2"}}, {"close", {}}, {"accept", {"passed 2"}}},
         true,
         false,
         false},
        {"refused, and a new login isn't disturbed by what is left of the old one",
         {{"close", {}}, {"refuse", {"login"}}, {"connect", {}}, {"8s", {"toast SocketCloseTip"}}},
         true,
         false,
         true},
        {"silence of the server counts as a loss",
         {{"timeout", {}}, {"accept", {"passed 2"}}},
         true,
         false,
         false},
        {"back from the background", {{"back", {}}, {"accept", {"passed 2"}}}, true, false, false},
        {"back from the background during a silent reconnect",
         {{"close", {}}, {"7s", {}}, {"back", {}}, {"2s", {}}, {"accept", {"passed 2"}}, {"9s", {}}},
         true,
         false,
         false},
        {"the login server doesn't let the player back",
         {{"close", {}}, {"back refused", {"refused 1", "box SocketCloseReconnectFailedTip"}}},
         false,
         false,
         false},
        {"a return makes the question pointless",
         {{"close", {}},
          {"9s", {"box SocketCloseReconnectFailedTip"}},
          {"back", {}},
          {"accept", {"passed 2"}},
          {"cancel", {}}},
         true,
         false,
         false},
    };
    for (const auto& [what, steps, connected, loading, loginOpen] : cases) {
        SCOPED_TRACE(what);
        enter();
        for (const auto& [step, shown] : steps) {
            SCOPED_TRACE(step);
            if (step == "close") server.close();
            if (step == "fail") server.fail();
            if (step == "timeout") ConnectServerManager->reconnect(step);
            watchResult();
            if (step == "accept" || step == "refuse") {
                server.open();
                sendAuthState(step == "accept");
            }
            if (step == "ok") screens.box.ok();
            if (step == "cancel") screens.box.cancel();
            if (step == "connect" || step.starts_with("back")) {
                if (step == "connect")
                    ConnectServerManager->connectLoginServer("guest", 5);
                else
                    ConnectServerManager->gobackInGame();
                loginServer.answer(step == "back refused" ? R"({"ret":77})" : goodRole);
                wait(720);
            }
            if (step.ends_with('s')) wait(std::atoi(step.c_str()) * 1000);
            EXPECT_EQ(screens.take(), shown);
        }
        EXPECT_EQ(server.connected(), connected);
        EXPECT_EQ(screens.loading, loading);
        EXPECT_EQ(screens.loginOpen, loginOpen);
        ConnectServerManager->relogin();
    }
}

TEST_F(LoginTest, ALossDuringALogin) {
    ConnectServerManager->connectLoginServer("guest", 5);
    loginServer.answer(goodRole);
    wait(720);
    server.fail();  // the login screen's own time limit deals with it
    wait(9000);
    EXPECT_THAT(screens.take(), IsEmpty());

    authenticate();
    screens.take();
    server.close();  // before the login screen has closed
    EXPECT_THAT(screens.take(), ElementsAre("login", "toast SocketCloseTip"));
    enter();
    server.close();
    EXPECT_TRUE(screens.loading);
}

TEST_F(LoginTest, WhoeverWatchesHearsOfTheLossBeforeTheReset) {
    enter();
    Subscription subscription =
        Config->dispather.watch(disconnected, [this] { screens.shown.push_back("lost"); });
    server.close();
    EXPECT_THAT(screens.take(), ElementsAre("lost"));
}

TEST_F(LoginTest, ASlowFirstStartMakesOneGuest) {
    std::vector<std::string> known;
    const auto callback = [&](const LoginAnswer& answer) { known.push_back(answer.text("openid")); };
    PlatformManager->getLoginInfo(callback);
    wait(1900);
    EXPECT_THAT(loginServer.heard, IsEmpty());
    wait(6200);
    ASSERT_EQ(loginServer.heard.size(), 3u);
    const std::string key = loginServer.heard[0];
    EXPECT_THAT(key, testing::MatchesRegex("index.game mac=[0-9]+"));
    EXPECT_THAT(loginServer.heard, testing::Each(key));
    loginServer.answer("");
    loginServer.answer(R"({"ret":"0","openid":"first","bind":1})");
    EXPECT_FALSE(loginServer.answer(R"({"ret":0,"openid":"second"})"));
    wait(4000);
    EXPECT_THAT(known, ElementsAre("first"));
    EXPECT_EQ(LoginData->getALocalOpendid(), "first");
    EXPECT_TRUE(LoginData->accountIsBound("first"));

    // The login server has forgotten that guest, and says so to both tries.
    loginServer.heard.clear();
    PlatformManager->getLoginInfo(callback);
    wait(5100);
    loginServer.answer(R"({"ret":11})");
    loginServer.answer(R"({"ret":11})");
    ASSERT_EQ(loginServer.heard.size(), 3u);
    EXPECT_EQ(loginServer.heard[1], "index.game openid=first");
    EXPECT_THAT(loginServer.heard[2], testing::MatchesRegex("index.game mac=[0-9]+"));
    EXPECT_NE(loginServer.heard[2], key);
    loginServer.answer(R"({"ret":0,"openid":"third"})");
    EXPECT_THAT(known, ElementsAre("first", "third"));
}

TEST_F(LoginTest, PasswordsAndSecretsStayOutOfLogsAndFiles) {
    host::LogCapture log;
    ConnectServerManager->changeAccount("ada", "pa55word", [](const LoginAnswer&) {});
    EXPECT_THAT(loginServer.heard, ElementsAre("index.game act=ada&pwd=pa55word"));
    loginServer.answer(R"({"ret":0,"openid":"guest"})");
    enter();
    EXPECT_EQ(LoginData->getAccount("guest")->pwd, "pa55word");
    EXPECT_FALSE(LoginData->getAccount("other"));
    const std::string file = *host::readFile("shareobjectdata.dat");
    EXPECT_THAT(file, HasSubstr("ada"));
    for (const char* secret : {"pa55word", "s3cret"}) {
        EXPECT_THAT(file, Not(HasSubstr(secret)));
        EXPECT_THAT(log.lines, Not(Contains(HasSubstr(secret))));
    }
}

}  // namespace
}  // namespace korvalt
