/*
 * Plays login, binding and orders against a scripted kit and login server, then compares what each
 * of them has heard. The fixture lets the kit log in as ada at once; tests that care about timing
 * clear that answer and give it by hand. Steps take turns: a tap or an answer of the kit sends a
 * query, the test answers it, and heard.back() or the kit's calls show what followed.
 */
#include "game/store/Adapters.h"
#include "game/testing/LoginScreenTest.h"
#include "game/testing/ScriptedKit.h"
#include "net/Events.h"
#include "net/IODefines.h"

namespace korvalt {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

class PlatformGoogleTest : public LoginScreenTest {
protected:
    explicit PlatformGoogleTest(const std::string& store = "GOOGLE")
        : LoginScreenTest({}, store, makeAdapter(store)) {
        kit.answers["login"] = [](auto&) { return R"({"ret":0,"userId":"ada","sessionId":"key"})"; };
        PlatformManager->currentPlatform().execute();
    }

    // A guest binds his city to an account.
    void bind() {
        kit.calls.clear();
        tap("TextButton_zhuce");
        // Answers bindAccount()'s question who the guest is; this openid comes back in the bind
        // query below.
        loginServer.answer(R"({"ret":0,"openid":"guest"})");
        pilot.wait(0.1f);
        EXPECT_EQ(loginServer.heard.back(), "bind.game platform=GOOGLE&openid=guest&act=ada&token=key");
    }
    auto notified(const std::string& notice) {
        return Contains("showNotify (Ljava/lang/String;)V " + notice);
    }

    ScriptedKit kit{"com/quillmere/google/GoogleHelper"};
};

struct PlatformZOQTest : PlatformGoogleTest {
    PlatformZOQTest() : PlatformGoogleTest("GOOGLE_ZOQ") {}
    // Hides the base's kit, which has another class name. The login answer scripted by the base's
    // constructor belongs to that one, so the test scripts its own.
    ScriptedKit kit{"com/quillmere/zoq/GoogleHelper"};
};

TEST_F(PlatformGoogleTest, BindsAGuestsCityToAnAccountFromElsewhere) {
    const struct {
        int code;
        const char* notice;
        bool enters, forgets;
    } cases[] = {
        {10, "bind failed : param error.", false, false},
        {11, "bind failed : user does not exist.", false, false},
        {14, "bind failed : your device has already bound.", false, true},
        {15, "bind failed : this facebook id has alreay bound.", false, true},
        {99, "bind failed : unknow error.", false, false},
        {0, "Bind account successfully.", true, false},
    };
    identify(R"({"ret":0,"openid":"guest"})");
    // Success comes last, since the player is ada afterwards. The failures leave him a guest, so
    // bind() can tap the button again.
    for (const auto& [code, notice, enters, forgets] : cases) {
        bind();
        // bind() has already made the kit clear its token once; without this the count below would
        // be one too high.
        kit.calls.clear();
        // Some servers write numbers as texts.
        loginServer.answer(R"({"ret":")" + std::to_string(code) + R"("})");
        EXPECT_THAT(kit.calls, notified(notice));
        EXPECT_EQ(kit.count("clearFbToken"), forgets) << code;
        const std::string login = "index.game platform=GOOGLE&uid=ada&token=key";
        EXPECT_EQ(loginServer.heard.back() == login, enters) << code;
    }
    kit.values["getUserName"] = "Ada";
    loginServer.answer(R"({"ret":0,"openid":"ada"})");
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "Ada"));
    EXPECT_FALSE(pilot.sees("TextButton_zhuce"));
}

TEST_F(PlatformGoogleTest, BindsTheCityHoweverLongThePlayerTypes) {
    identify(R"({"ret":0,"openid":"guest"})");
    // Without a scripted answer the login stays open until the test answers it, here after a
    // minute.
    kit.answers.clear();
    tap("TextButton_zhuce");
    loginServer.answer(R"({"ret":0,"openid":"guest"})");
    pilot.wait(60);
    kit.answer("login", R"({"ret":0,"userId":"ada","sessionId":"key"})");
    EXPECT_EQ(loginServer.heard.back(), "bind.game platform=GOOGLE&openid=guest&act=ada&token=key");
}

TEST_F(PlatformGoogleTest, WhatThePlayerBeginsNextReplacesTheBinding) {
    const std::string ada = R"({"ret":0,"userId":"ada","sessionId":"key"})",
                      guest = R"({"ret":0,"openid":"guest"})";
    const char *bindButton = "TextButton_zhuce", *otherAccount = "Button_facebook";
    kit.answers.clear();
    identify(guest);
    // Tries both stages of a binding: with the question about the guest still open, and with it
    // answered and the kit's login waiting. From each, another button has to win, and ada's login
    // then goes to index.game instead of bind.game.
    for (const bool isAsked : {true, false}) {  // the login server, who the guest is
        for (const char* next : {otherAccount, "TextButton_denglu"}) {
            tap(bindButton);
            if (!isAsked) loginServer.answer(guest);
            pilot.wait(20);
            tap(next);
            while (loginServer.answer(guest)) continue;
            kit.answer("login", ada);
            EXPECT_EQ(loginServer.heard.back(), "index.game platform=GOOGLE&uid=ada&token=key") << next;
            loginServer.answer("");
        }
    }
    // Whoever enters as a guest after all doesn't become somebody else when the page answers.
    tap(bindButton);
    loginServer.answer(guest);
    pilot.wait(20);
    tap("TextButton_jinru");
    // Too late to matter: the last query stays the guest's, with the device's mac.
    kit.answer("login", ada);
    EXPECT_THAT(loginServer.heard.back(), StartsWith("index.game platform=GOOGLE&mac="));
}

TEST_F(PlatformGoogleTest, AnOrderBelongsToWhoeverHasPaid) {
    const std::string order = R"({"ret":0,"orderId":"7","signature":"s+&","purchaseData":"{}","price":"$5"})";
    Config->setUid("1017");
    IODefines->openid = "ada";
    IODefines->region = 2;
    Config->dispather.send(entryGameOk);
    // Just past the 5000 milliseconds that startOrders() waits.
    pilot.wait(5.1f);
    EXPECT_THAT(kit.calls, Contains("startSendOrder (Ljava/lang/String;)V 1017"));
    // Another player takes over after the kit was started. The queries below must still name 1017
    // and ada, who were noted in payer_ at the start.
    IODefines->openid = "bob";
    Config->setUid("1018");

    const struct {
        const char *answer, *call;
    } cases[] = {{R"({"msg":"SUCCESS","id":"8"})", "deleteOrderFromCache (Ljava/lang/String;)V 8"},
                 {R"({"msg":"ERROR_REPEAT","id":"8"})", "deleteOrderFromCache (Ljava/lang/String;)V 8"},
                 {R"({"msg":"ERROR_SAVE","id":"8"})", "unlockOrder (Ljava/lang/String;)V 7"},
                 {"", "unlockOrder (Ljava/lang/String;)V 7"}};
    while (loginServer.answer("")) continue;
    // The two ids differ so that a mix-up shows: 8 from the server is the one to delete, 7 from
    // the order the one to unlock.
    for (const auto& [answer, call] : cases) {
        kit.answer("setSendOrderCallback", order);
        EXPECT_EQ(loginServer.heard.back(),
                  "payCallback.game signature=s+&&priceCurrencyCode=&price=$5&priceAmountMicros=&device="
                  "&uid=1017&region=2&openid=ada&purchaseData={}&platform=GOOGLE");
        loginServer.answer(answer);
        EXPECT_EQ(kit.calls.back(), call) << answer;
    }
    const size_t asked = loginServer.heard.size();
    kit.answer("setSendOrderCallback", R"({"ret":1,"orderId":"9"})");
    EXPECT_EQ(loginServer.heard.size(), asked) << "nothing was paid";
}

TEST_F(PlatformZOQTest, AsksForTheOtherAccountFirst) {
    bool hasAccount = false;
    // Captures hasAccount by reference, so setting it later changes the kit's answer without a new
    // script.
    kit.answers["login"] = [&](auto&) {
        return hasAccount ? R"({"ret":0,"userId":"ada","sessionId":"key"})" : R"({"ret":1})";
    };
    pilot.wait(4);
    EXPECT_EQ(kit.count("login"), 1);
    EXPECT_THAT(loginServer.heard, Contains(HasSubstr("-korvalt--1-login-0-1-0-0-0")));
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_GEUST_WECOME"));

    // A player whose account is bound already simply enters with it.
    hasAccount = true;
    while (loginServer.answer("")) continue;
    tap("TextButton_zhuce");
    loginServer.answer(R"({"ret":0,"openid":"guest"})");
    pilot.wait(0.1f);
    kit.calls.clear();
    // Code 15 says that the account is bound. This edition enters with it and keeps the token,
    // where the default one clears it and fails.
    loginServer.answer(R"({"ret":15})");
    EXPECT_EQ(loginServer.heard.back(), "index.game platform=GOOGLE&uid=ada&token=key");
    EXPECT_EQ(kit.count("clearFbToken"), 0);
}

}  // namespace
}  // namespace korvalt
