/*
 * Plays whole logins against scripted servers. A test starts one through ConnectServerManager or
 * PlatformManager, feeds JSON to loginServer, lets time pass with pilot.wait, then opens the game
 * server's socket and sends its messages. Results are read from the requests heard, the texts told
 * to the player and the state of the login screen. The order matters: a socket is made only some
 * time after a good answer, and the city comes only after the authentication. Tables run their
 * rows in one fixture, so a row begins with what the rows before it have left.
 */
#include <filesystem>

#include "base/LocalStore.h"
#include "base/ServerTimeData.h"
#include "base/Strings.h"
#include "host/Settings.h"
#include "host/testing/Fuzz.h"
#include "host/testing/LogCapture.h"
#include "net/ConnectServerManager.h"
#include "net/Events.h"
#include "net/IODefines.h"
#include "net/LoginData.h"
#include "net/PlatformManager.h"
#include "net/Transport.h"
#include "net/statisticsManager.h"
#include "net/testing/NetTest.h"
#include "protocol/city.pb.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Here ret is quoted and port is bare, and both forms have to be read as numbers. A ret of 1
// counts as success just as 0 does.
const std::string goodRole =
    R"({"ret":"1","id":"1017","server":"10.0.0.1","port":8081,"secret":"s3cret","sid":"5"})";

TEST(LoginAnswerTest, TakesAnything) {
    host::fuzz(
        {goodRole, R"({"ret":16,"content":"until 5 pm","isSuperUser":true,"list":[{"a":1.5e3}]})", "[[["},
        [](const std::string& json) {
            const LoginAnswer answer(json);
            // Without a ret the code must fall back to noAnswer. With one, any code will do,
            // noAnswer included, since an openid of more than 512 characters gives that too.
            EXPECT_TRUE(answer.has("ret") || answer.code() == LoginAnswer::noAnswer);
        });
}

// The helpers build on each other: connect() stops at an open socket, letIn() sends what the game
// server says after it, and enter() does both.
struct LoginTest : NetTest {
    LoginTest() {
        host::settings().loginUrl = "https://login.test/";
        PlatformManager->init("");
        Config->dispather.watch(entryGameOk, [this] { ++entries; }).keepForever();
        ConnectServerManager->login();
    }

    // The type matters to the tests of refusals. The 30 comes back in the text for type 2, and the
    // server time is read back from ServerTimeData.
    void sendAuthState(bool pass, int type = 0) {
        pb::SseAuthState state;
        state.set_pass(pass);
        state.set_type(type);
        state.set_leftmin(30);
        state.set_servertime(1'600'000'000);
        server.send(state);
    }
    void connect() {
        ConnectServerManager->connectLoginServer("guest", 5);
        loginServer.answer(goodRole);
        // The socket is made more than 0.6 and at most 0.72 seconds after the answer, so opening
        // it sooner would find none.
        pilot.wait(0.72f);
        server.open();
    }
    // The login screen closes only at the last of the three; authentication and resources alone
    // leave it open.
    void letIn() {
        sendAuthState(true);
        server.send(pb::SseResource());
        server.send(pb::SseCity());
    }
    void enter() {
        connect();
        letIn();
    }

    // Counts entryGameOk, which comes with the passed authentication, before the city is there.
    int entries = 0;
};

TEST_F(LoginTest, FromTheLoginServerIntoTheGame) {
    LocalStore->put("lastLoginList", "3_5_7");
    std::string results;
    // Results are joined without a separator, so a second event would spoil the text. "2 passed"
    // alone therefore also proves that the login server's success, phase 1, isn't announced.
    const Subscription result = Config->dispather.watch(loginResult, [&](LoginResult r) {
        results += std::to_string(r.phase) + (r.pass ? " passed" : " refused");
    });
    ConnectServerManager->connectLoginServer("guest", 5);
    EXPECT_THAT(loginServer.heard,
                ElementsAre("login.game openid=guest&region=5&device=Linux&mid=&platform="));
    loginServer.answer(goodRole);
    pilot.wait(0.6f);
    EXPECT_FALSE(server.connected());
    pilot.wait(0.12f);
    EXPECT_THAT(server.addresses, ElementsAre("ws://10.0.0.1:8081"));
    server.open();
    sendAuthState(true);
    // The line with id and secret goes out when the socket opens; SceInit follows only after the
    // authentication has passed.
    EXPECT_THAT(server.heard, ElementsAre("a,1017,s3cret,0.0.0.0", "SceInit"));
    EXPECT_EQ(entries, 1);
    EXPECT_EQ(results, "2 passed");
    EXPECT_EQ(ServerTimeData->serverNowTimeS(), 1'600'000'000);
    // Region 5 moves from the middle to the front, and the others keep their order.
    EXPECT_EQ(LocalStore->getString("lastLoginList"), "5_3_7");
    EXPECT_EQ(LoginData->getRegion("guest"), 5);
    EXPECT_TRUE(login().isOpen);
    server.send(pb::SseResource());
    // A second SseResource mustn't pass for the city that is still awaited.
    server.send(pb::SseResource());
    EXPECT_TRUE(login().isOpen) << "without the city there is nothing to see";
    server.send(pb::SseCity());
    EXPECT_FALSE(login().isOpen);
}

TEST_F(LoginTest, ServersWriteAddressesAndNumbersInTheirOwnWays) {
    // Each first text is pasted behind "server": and so brings the port along. A port of 8081.0
    // becomes 8081, and a bare IPv6 address gets brackets, without which its colons would run into
    // the port's. Brackets already there aren't doubled.
    const std::pair<const char*, const char*> cases[] = {
        {R"("game_1.example","port":8081.0)", "ws://game_1.example:8081"},
        {R"("::1","port":"8081")", "ws://[::1]:8081"},
        {R"("[2001:db8::7]","port":8081)", "ws://[2001:db8::7]:8081"},
    };
    for (const auto& [place, address] : cases) {
        ConnectServerManager->connectLoginServer("guest", 5);
        loginServer.answer(R"({"ret":0.0,"id":17.0,"secret":"s","server":)" + std::string(place) + "}");
        pilot.wait(2);
        // Nobody has called server.open() here: connected() is true as soon as a socket has been
        // made.
        ASSERT_TRUE(server.connected());
        EXPECT_EQ(server.addresses.back(), address);
        EXPECT_EQ(Config->uid(), "17");
    }
}

TEST_F(LoginTest, TheLoginServerRefuses) {
    // The first three answers have no readable ret and count as noAnswer, which the player sees as
    // a lost connection. The last three say ret 0, but their id, server or port can't be used, and
    // they end the same way. Codes 77 and -1 are refusals without a text of their own, so nothing
    // is told.
    const struct {
        std::string answer;
        std::vector<const char*> told;
    } cases[] = {
        {"", {"SocketCloseTip"}},
        {"<html>", {"SocketCloseTip"}},
        {R"({"id":"17"})", {"SocketCloseTip"}},
        {R"({"ret":"10"})", {"KV_LOGIN_ERROR_10"}},
        {R"({"ret":77})", {}},
        {R"({"ret":-1})", {}},
        {R"({"ret":0,"id":"../x","server":"a","port":1})", {"SocketCloseTip"}},
        {R"({"ret":0,"id":"17","server":"a/b@c","port":1})", {"SocketCloseTip"}},
        {R"({"ret":0,"id":"17","server":"a","port":"80/x"})", {"SocketCloseTip"}},
    };
    for (const auto& [answer, keys] : cases) {
        int refusals = 0;
        // Counts only failures of phase 1, so that exactly one refusal is reported for each
        // answer.
        const Subscription result =
            Config->dispather.watch(loginResult, [&](LoginResult r) { refusals += r.phase == 1 && !r.pass; });
        ConnectServerManager->connectLoginServer("guest", 5);
        loginServer.answer(answer);
        EXPECT_EQ(refusals, 1) << answer;
        EXPECT_EQ(told(), textsOf(keys)) << answer;
        // Far longer than the 0.72 seconds after which a good answer has its socket, so a late
        // connection would show.
        pilot.wait(5);
        EXPECT_FALSE(server.connected()) << answer;
    }
    ConnectServerManager->connectLoginServer("guest", 5);
    // Code 16 brings its own text, which goes to the login screen's notice and not into a dialog
    // as it does in the city.
    loginServer.answer(R"({"ret":16,"content":"until 5 pm"})");
    EXPECT_EQ(login().notice, "until 5 pm");
}

TEST_F(LoginTest, ANewRoleNeedsANameThatTheServerTakes) {
    ConnectServerManager->connectLoginServer("guest", 5);
    loginServer.answer(R"({"ret":101})");
    // Forgets the first login.game, so that the list below holds only what choosing a name sends.
    loginServer.heard.clear();
    login().nameChosen("Ada & Bo");
    // There is no separate request for making a role: after a statistics report the same
    // login.game is sent again, with roleName and icon added. The name arrives with its & as
    // typed.
    EXPECT_THAT(loginServer.heard, ElementsAre(HasSubstr("-CreateRole_request-0--1-0-0-Linux"),
                                               "login.game openid=guest&region=5&device=Linux&mid=&platform="
                                               "&roleName=Ada & Bo&icon=yuandunqishi&device=Linux"));
    // A refused name leaves nameChosen in place, so the player can try another at once.
    loginServer.answer(R"({"ret":204})");
    EXPECT_EQ(login().refusedName, 204);
    login().nameChosen("Bo");
    loginServer.answer(goodRole);
    EXPECT_THAT(loginServer.heard.back(), HasSubstr("CreateRole_OK"));
    // The callback is gone after success, so the same question can't be answered twice.
    EXPECT_FALSE(login().nameChosen);
}

TEST_F(LoginTest, TheGameServerRefuses) {
    const struct {
        int type;
        std::vector<std::string> told;
    } cases[] = {
        {1, {phrase("KV_PASSWORD_EXPIRED")}},
        {2, {phrase("KV_KICKED", 30)}},
        {3, {phrase("KV_LOW_VERSION")}},
        {4, {}},
    };
    for (const auto& [type, texts] : cases) {
        connect();
        // Closed by hand, so that finding it open below proves that the refusal opened it.
        login().isOpen = false;
        sendAuthState(false, type);
        EXPECT_EQ(told(), texts) << type;
        EXPECT_TRUE(login().isOpen) << type;
        EXPECT_FALSE(server.connected()) << type;
    }
}

TEST_F(LoginTest, AfterALossTheGameComesBackOrAsks) {
    // What happens, and what the player is told at the end. A number lets seconds pass.
    const char *question = "SocketCloseReconnectFailedTip", *back = "SocketBackTip";
    // The expectations hold at the end of the steps, and a question already answered no longer
    // counts as told. The rows with 7 and 8 enclose the time limit: 7.1 seconds after a loss
    // nothing has been said, after 8.1 the player has been asked. A connection that is
    // authenticated but lacks the city gets longer: it is still loading after 9.1 seconds, and the
    // question has come by 25.1.
    const struct {
        const char* steps;
        const char* told;
        bool connected, loading, atLogin;
    } cases[] = {
        {"close", nullptr, true, true, false},
        {"close accept 9", nullptr, true, false, false},
        {"timeout accept 9", nullptr, true, false, false},
        {"close fail 7", nullptr, true, true, false},
        {"close fail 8", question, false, false, false},
        // A short break: each try begins after a moment, and the player isn't asked.
        {"close fail 1 fail 1 fail 1 accept 9", nullptr, true, false, false},
        {"close authenticate 9", nullptr, true, true, false},  // the city isn't told yet
        {"close authenticate 25", question, false, false, false},
        {"close authenticate close 1 accept 9", nullptr, true, false, false},
        // A slow line: the answer gets its own time, once.
        {"close fail 6 open 7 greet 9", nullptr, true, false, false},
        {"close fail 6 open 5 fail 2 open 2", question, false, false, false},
        {"close 8 ok", nullptr, true, true, false},
        {"close 8 ok accept", back, true, false, false},
        {"close 8 ok 8", question, false, false, false},
        {"close 8 cancel", nullptr, false, false, true},
        {"close accept close accept 9", nullptr, true, false, false},
        // The time limit of a refused reconnect doesn't touch the next login's connection.
        {"close refuse connect 7", nullptr, true, false, true},
        {"back accept", nullptr, true, false, false},
        {"close 7 back 1 accept 9", nullptr, true, false, false},
        {"close refused-back", question, false, false, false},
        {"refused-back", question, false, false, false},
        // The network needs a moment too, and the previous login is still valid.
        {"lost-back 1 accept 9", nullptr, true, false, false},
        {"lost-back 1 fail 8", question, false, false, false},
        {"closed-back 9", nullptr, false, false, false},  // a notice tells the player
        {"close 8 back accept", back, true, false, false},
    };
    for (const auto& [steps, key, connected, loading, atLogin] : cases) {
        SCOPED_TRACE(steps);
        enter();
        // A step may match several of these conditions. "lost-back", for example, ends with
        // "back", so it calls comeBack(), then gets an empty answer and the wait for a socket.
        for (const std::string& step : words(steps)) {
            if (step == "close") server.close();
            if (step == "fail") server.fail();
            if (step == "open") server.open();
            if (step == "greet") letIn();
            // The socket isn't closed here; the manager itself is told to reconnect.
            if (step == "timeout") ConnectServerManager->reconnect(step);
            if (step == "accept" || step == "authenticate" || step == "refuse") {
                server.open();
                // "authenticate" and "refuse" differ only in the pass flag. Neither sends the
                // city, which is why loading goes on after "authenticate".
                step == "accept" ? letIn() : sendAuthState(step == "authenticate");
            }
            if (step == "ok" || step == "cancel") {
                pilot.wait(0.5f);
                pilot.tap(step == "ok" ? "queding" : "quxiao");
            }
            if (step == "connect") ConnectServerManager->connectLoginServer("guest", 5);
            if (step.ends_with("back")) ConnectServerManager->comeBack();
            if (step == "connect" || step.ends_with("back")) {
                loginServer.answer(step == "refused-back"  ? R"({"ret":77})"
                                   : step == "closed-back" ? R"({"ret":16})"
                                   : step == "lost-back"   ? ""
                                                           : goodRole);
                pilot.wait(0.72f);
            }
            // The extra tenth carries the clock past the full second: "8" waits 8.1 seconds, so a
            // limit that falls on the eighth has surely been reached.
            if (isDigits(step)) pilot.wait(std::stof(step) + 0.1f);
        }
        EXPECT_EQ(told(), textsOf(key ? std::vector{key} : std::vector<const char*>()));
        EXPECT_EQ(server.connected(), connected);
        EXPECT_EQ(login().loading, loading);
        EXPECT_EQ(login().isOpen, atLogin);
        // Ends this row's session and lets its timers run out, since the next row enters the game
        // in the same fixture.
        ConnectServerManager->relogin();
        pilot.wait(2);
    }
}

TEST_F(LoginTest, ThePlayerStaysInHisCityUntilHeHasAnother) {
    enter();
    // The old connection and the old scene both have to be untouched, not just the loading screen
    // gone.
    const auto isAtHome = [this] {
        return server.connected() && !login().loading && !login().isOpen &&
               Config->scene == SceneKind::Resource;
    };
    Config->scene = SceneKind::Resource;
    ConnectServerManager->changeRegion(6);
    EXPECT_TRUE(login().loading);
    loginServer.answer(R"({"ret":103})");
    EXPECT_TRUE(isAtHome());
    EXPECT_EQ(told(), textsOf({"KV_LOGIN_ERROR_103"}));
    ConnectServerManager->changeRegion(6);
    loginServer.answer(R"({"ret":16,"content":"until 5 pm"})");
    EXPECT_THAT(told(), Contains("until 5 pm"));
    EXPECT_EQ(login().notice, "") << "that notice would end the game";
    pilot.tap("queding");

    ConnectServerManager->changeRegion(6);
    loginServer.answer(R"({"ret":101})");
    EXPECT_TRUE(isAtHome()) << "while he is asked for a name";
    login().nameChosen("Bo");
    EXPECT_TRUE(login().loading);
    loginServer.answer(R"({"ret":204})");
    EXPECT_TRUE(isAtHome());
    EXPECT_EQ(login().refusedName, 204);
    login().nameChosen("Ada");
    // Only an answer with a place to connect to costs him the old city. By the time the new socket
    // is made, the scene has gone from Resource to City.
    loginServer.answer(R"({"ret":0,"id":"2001","server":"10.0.0.2","port":8081,"secret":"other"})");
    pilot.wait(0.72f);
    EXPECT_EQ(Config->scene, SceneKind::City) << "nothing is left of the old one";
    server.open();
    EXPECT_EQ(server.heard.back(), "a,2001,other,0.0.0.0");
    letIn();
    EXPECT_FALSE(login().loading);
}

TEST_F(LoginTest, LordsOfTwoRegionsMayHaveTheSameId) {
    enter();
    // Both answers carry the id 1017, so only the region tells the two apart. Region 5, entered
    // first, has the bare id as its prefix and gets the same one again on the way back, so he
    // finds his files.
    const std::pair<int, const char*> entries[] = {{6, "1017@6"}, {5, "1017"}};
    for (const auto& [region, prefix] : entries) {
        // Any scene but City would do; it makes the reset below visible.
        Config->scene = SceneKind::World;
        ConnectServerManager->changeRegion(region);
        loginServer.answer(goodRole);
        pilot.wait(0.72f);
        EXPECT_EQ(Config->scene, SceneKind::City) << "nothing is left of the other one";
        EXPECT_EQ(Config->uid(), "1017");
        EXPECT_EQ(Config->prefix(), prefix) << "each has his own files";
        server.open();
        letIn();
    }
}

TEST_F(LoginTest, ALossDuringALogin) {
    connect();
    server.close();  // the login screen's own time limit deals with it
    EXPECT_THAT(told(), IsEmpty());

    connect();
    // Authenticated but without a city, there is nothing to come back to: the loss is told and the
    // login screen stays, without a reconnect.
    sendAuthState(true);
    server.close();  // before the login screen has closed
    EXPECT_EQ(told(), textsOf({"SocketCloseTip"}));
    EXPECT_TRUE(login().isOpen);
    EXPECT_FALSE(login().loading);
    // Once the city has been seen, the same loss starts a reconnect behind the loading screen.
    enter();
    server.close();
    EXPECT_TRUE(login().loading);
}

TEST_F(LoginTest, ALossKeepsWhatThePlayerSees) {
    enter();
    bool heard = false;
    const Subscription subscription = Config->dispather.watch(disconnected, [&] { heard = true; });
    Config->scene = SceneKind::Resource;
    AlertMsg->showDialog("Somebody was typing here");
    server.close();
    EXPECT_TRUE(heard);
    // An exact match: the open dialog has survived, and the loss has added no message of its own.
    EXPECT_THAT(told(), ElementsAre("Somebody was typing here"));
    EXPECT_EQ(Config->scene, SceneKind::Resource) << "nothing is reset";
}

TEST_F(LoginTest, ALoginThatWasGivenUpBringsNobodyIn) {
    ConnectServerManager->connectLoginServer("guest", 5);
    ConnectServerManager->login();  // the login screen's time is up
    // False means that nobody was waiting any more: login() has let go of the request.
    EXPECT_FALSE(loginServer.answer(goodRole));
    ConnectServerManager->connectLoginServer("guest", 5);
    loginServer.answer(goodRole);
    // This time the answer was taken but the socket not yet made. Giving up has to stop that
    // pending step too, and the second waited below is longer than the 0.72 it needs.
    ConnectServerManager->login();
    pilot.wait(1);
    EXPECT_FALSE(server.connected());

    // The login server has forgotten the guest: a fresh login screen asks who the player is.
    login().isOpen = false;
    ConnectServerManager->connectLoginServer("guest", 5);
    loginServer.answer(R"({"ret":11})");
    // The screen was marked closed above, so this shows that code 11 opens it.
    EXPECT_TRUE(login().isOpen);
    EXPECT_EQ(told(), textsOf({"KV_LOGIN_ERROR_11"}));
}

TEST_F(LoginTest, ASlowFirstStartMakesOneGuest) {
    std::vector<std::string> known;
    const auto callback = [&](const LoginAnswer& answer) { known.push_back(answer.text("openid")); };
    PlatformManager->getLoginInfo(callback);
    // Long enough for the first request and three repeats, all left unanswered.
    pilot.wait(11.1f);
    ASSERT_EQ(loginServer.heard.size(), 4u);
    const std::string key = loginServer.heard[0];
    EXPECT_THAT(key, testing::MatchesRegex("index.game mac=[0-9]+"));
    // The repeats carry the same key. With a new key each time, one slow answer could leave
    // several guests behind.
    EXPECT_THAT(loginServer.heard, testing::Each(key));
    // A ret of 0 makes succeeded() true even so, so the openid has to be checked as well.
    loginServer.answer(R"({"ret":0})");  // without an openid
    // With 2000 characters against a limit of 512, code() gives noAnswer in spite of the ret of 0.
    loginServer.answer(R"({"ret":0,"openid":")" + std::string(2000, 'x') +
                       R"("})");  // with one too long for an address
    loginServer.answer(R"({"ret":"0","openid":"first","bind":1})");
    // The first usable answer lets go of the fourth request, so a late reply can't replace the
    // guest.
    EXPECT_FALSE(loginServer.answer(R"({"ret":0,"openid":"second"})"));
    pilot.wait(4);
    EXPECT_THAT(known, ElementsAre("first"));
    EXPECT_EQ(LoginData->lastOpenid(), "first");
    EXPECT_TRUE(LoginData->accountIsBound("first"));

    // The login server has forgotten that guest, and says so to both tries.
    loginServer.heard.clear();
    PlatformManager->getLoginInfo(callback);
    pilot.wait(5.1f);
    loginServer.answer(R"({"ret":11})");
    loginServer.answer(R"({"ret":11})");
    // Two requests named the old guest, and their two refusals together led to a single request
    // for a new one.
    ASSERT_EQ(loginServer.heard.size(), 3u);
    EXPECT_EQ(loginServer.heard[1], "index.game openid=first");
    EXPECT_THAT(loginServer.heard[2], testing::MatchesRegex("index.game mac=[0-9]+"));
    // The old key was used up when its guest became known, so the new guest gets another.
    EXPECT_NE(loginServer.heard[2], key);
    loginServer.answer(R"({"ret":0,"openid":"third"})");
    EXPECT_THAT(known, ElementsAre("first", "third"));
}

TEST_F(LoginTest, AWrongAnswerCostsNobodyHisCity) {
    const std::string unknown = R"({"ret":11})", mine = R"({"ret":0,"openid":"mine","latest":3})",
                      next = R"({"ret":0,"openid":"next"})",
                      other = R"({"ret":0,"openid":"other","latest":1})",
                      nextCity = R"({"ret":0,"openid":"next","latest":1})";
    // Rows build on each other, and latest marks an identity with a city. Row 1 makes mine the
    // known one. In row 2 the server denies mine, which is kept as lost while next comes in. Row 3
    // asks for mine again, and an answer about other doesn't count. In row 4 mine is back and
    // wins, as next has no city. Row 5 loses it again. In row 6 both have cities and the player
    // declines mine, in row 7 he accepts it, and row 8 needs no second answer.
    const struct {
        std::vector<std::string> answers;
        const char *told, *tap, *known;
    } logins[] = {
        {{mine}, nullptr, nullptr, "mine"},
        {{unknown, next}, "KV_LOGIN_CITY_MISSING", "queding", "next"},
        {{other, next}, "KV_LOGIN_CITY_MISSING", "queding", "next"},
        {{mine, next}, nullptr, nullptr, "mine"},  // the new one had no city yet
        {{unknown, nextCity}, nullptr, nullptr, "next"},
        {{mine, nextCity}, "KV_LOGIN_CITY_FOUND", "quxiao", "next"},
        {{mine, nextCity}, "KV_LOGIN_CITY_FOUND", "queding", "mine"},
        {{mine}, nullptr, nullptr, "mine"},
    };
    for (const auto& [answers, key, tap, known] : logins) {
        PlatformManager->getLoginInfo([](const LoginAnswer&) {});
        pilot.wait(2.1f);
        // True means that a request was waiting, so the second identity is asked for as soon as
        // the first is answered.
        for (const std::string& answer : answers) EXPECT_TRUE(loginServer.answer(answer));
        EXPECT_EQ(told(), textsOf(key ? std::vector{key} : std::vector<const char*>()));
        if (tap) pilot.tap(tap);
        EXPECT_EQ(LoginData->lastOpenid(), known);
        EXPECT_FALSE(loginServer.answer(next)) << "nobody else is asked for";
    }
}

TEST_F(LoginTest, ThePlayerIsToldWhenHeCantBeRemembered) {
    const std::string unwritable = host::writableFolder() + "shareobjectdata.dat.new";
    // A folder under the name of the file to be written makes the writing fail.
    std::filesystem::create_directory(unwritable);
    host::LogCapture log;
    LoginData->putIdentity(LoginAnswer(R"({"ret":0,"openid":"mine"})"));
    // In the first round the obstacle is still there when the player taps, so storing fails again
    // and he is told again. In the second it is removed before the tap, and the retry succeeds.
    for (const bool full : {true, false}) {
        EXPECT_EQ(told(), textsOf({"KV_LOGIN_NOT_KEPT"}));
        if (!full) std::filesystem::remove(unwritable);
        pilot.tap("queding");
    }
    EXPECT_THAT(told(), IsEmpty());
    // The identity was handed over only once, before the loop, so it must have been kept for the
    // retry.
    EXPECT_THAT(host::readOwnFile("shareobjectdata.dat"), testing::Optional(HasSubstr("mine")));
}

TEST_F(LoginTest, PasswordsAndSecretsStayOutOfLogsAndFiles) {
    host::LogCapture log;
    // Has to be held until the answer comes, since letting go of it would give the request up.
    const Subscription login =
        ConnectServerManager->changeAccount("ada", "pa55word", [](const LoginAnswer&) {});
    EXPECT_THAT(loginServer.heard, ElementsAre("index.game act=ada&pwd=pa55word"));
    // The same identity that enter() uses, so the account is stored under the openid that then
    // plays.
    loginServer.answer(R"({"ret":0,"openid":"guest"})");
    enter();
    EXPECT_EQ(LoginData->getAccount("guest")->pwd, "pa55word");
    EXPECT_FALSE(LoginData->getAccount("other"));
    const std::string file = *host::readFile("shareobjectdata.dat");
    // The name is readable in the file. This proves that the account was really written there, and
    // that missing the password below means something.
    EXPECT_THAT(file, HasSubstr("ada"));
    // The second one is the game server's secret from goodRole, which enter() has sent through the
    // login.
    for (const char* secret : {"pa55word", "s3cret"}) {
        EXPECT_THAT(file, Not(HasSubstr(secret)));
        EXPECT_THAT(log.lines, Not(Contains(HasSubstr(secret))));
    }
}

}  // namespace
}  // namespace korvalt
