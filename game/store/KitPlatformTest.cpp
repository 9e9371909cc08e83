/*
 * Plays the login screen and single store adapters against a scripted kit and a scripted login
 * server. A fixture names its store and the kit's native class. The tests wait until the login has
 * been opened, give the answers in the order under test, and then look at the greeting, the kit's
 * calls and the server's requests.
 */
#include "base/DBCManager.h"
#include "game/store/Adapters.h"
#include "game/testing/LoginScreenTest.h"
#include "game/testing/ScriptedKit.h"
#include "net/IODefines.h"
#include "state/ChargeData.h"

namespace korvalt {
namespace {

using testing::Contains;
using testing::HasSubstr;

// Tests of what single stores do differently.
class KitPlatformTest : public LoginScreenTest {
protected:
    // The base is built before the member kit, so the scripted kit doesn't exist yet while the
    // adapter is made; execute() has to wait for the body.
    KitPlatformTest(const std::string& store, const std::string& kitName)
        : LoginScreenTest({}, store, makeAdapter(store)), kit(kitName) {
        DBCManager->loadAll();
        PlatformManager->currentPlatform().execute();
    }

    void buy() { PlatformManager->currentPlatform().serverCharge(payPackage(DBCManager->get("Pay", 20001))); }
    std::string greeting() { return textOf("Label_huanying"); }

    ScriptedKit kit;
};

TEST_F(LoginScreenTest, StoresDifferInTheirButtonsAndTheirMoney) {
    const struct {
        const char* store;
        bool registers, accounts;
        const char* currency;
    } cases[] = {{"", true, true, "$"},           {"APPSTORE", true, true, "$"},
                 {"GOOGLE_ZOQ", true, true, "$"}, {"GOOGLE_QYX", true, true, "$"},
                 {"ZOQ", false, false, "$"},      {"360", false, true, "¥"},
                 {"MI", false, false, "¥"}};
    for (const auto& [store, registers, accounts, currency] : cases) {
        PlatformManager->init(store, makeAdapter(store));
        const auto offered = PlatformManager->currentPlatform().buttons();
        EXPECT_EQ(offered.registers, registers) << store;
        EXPECT_EQ(offered.accounts, accounts) << store;
        // Compares the characters; EXPECT_EQ would compare two pointers.
        EXPECT_STREQ(PlatformManager->currentPlatform().currency(), currency) << store;
    }
}

struct DKTest : KitPlatformTest {
    DKTest() : KitPlatformTest("DK", "com/quillmere/DK/DKHelper") {}
};

// The waits add up to 9.8 + 0.4 = 10.2 seconds, so they lie on both sides of a limit of ten. The
// last 11 seconds would bring to light a second alert after the kit's late answer.
TEST_F(DKTest, SaysOnceThatAPaymentIsLate) {
    kit.answers["login"] = [](auto&) { return R"({"state_code":1})"; };
    pilot.wait(3);
    buy();
    pilot.wait(9.8f);
    EXPECT_EQ(kit.count("showTimeoutAlert"), 0);
    pilot.wait(0.4f);
    tap("TextButton_xuanze");  // nothing covers the button
    kit.answer("pay", "done");
    pilot.wait(11);
    EXPECT_EQ(kit.count("showTimeoutAlert"), 1);
}

// The first answer brings no user, the second comes a minute after the player has tapped "enter".
// It must still count, and lead on to the game's login without another tap.
TEST_F(DKTest, WhoeverNeedsLongForHisPasswordStillEnters) {
    pilot.wait(3);
    kit.answer("login", R"({"state_code":1})");
    pilot.wait(0.1f);
    enter();
    pilot.wait(60);
    kit.answer("login", R"({"state_code":1021,"user_id":"7","user_sessionid":"key"})");
    loginServer.answer(R"({"ret":0,"openid":"ada"})");
    pilot.wait(1);
    EXPECT_THAT(loginServer.heard.back(), HasSubstr("login.game openid=ada&"));
}

// Each test starts with a player who is "7" at the store and "ada" at the login server; the order
// request below carries both.
struct TXTest : KitPlatformTest {
    TXTest() : KitPlatformTest("TX", "com/quillmere/tencent/TencentHelper") {
        kit.answers["login"] = [](auto&) {
            return R"({"ret":0,"openid":"7","access_token":"a+b","pay_token":"p","pf":"f","pfkey":"k"})";
        };
        pilot.wait(3);
        loginServer.answer(R"({"ret":0,"openid":"ada"})");
    }
};

// The player chooses region 1 each time. KitPlatform's own regionOf() would lead to 1, 1 and 4 in
// the first three rows, where this store expects 3, 2 and 4. In the last row the kit is logged in
// already, so the login server must not be asked at all.
TEST_F(TXTest, LeadsToTheRegionPlayedLastOrToTheNewest) {
    const struct {
        bool isLoggedIn;
        const char* answer;
        int region;
    } cases[] = {{false, R"({"ret":0,"openid":"ada"})", 3},
                 {false, R"({"ret":0,"openid":"ada","latest":1})", 2},
                 {false, R"({"ret":0,"openid":"ada","latest":"4"})", 4},
                 {true, "", 2}};
    for (const auto& [isLoggedIn, answer, region] : cases) {
        kit.values["checkLogin"] = isLoggedIn;
        // Stays 0 after a refusal, which matches no row.
        int entered = 0;
        PlatformManager->currentPlatform().preLogin(
            "ada", 1, [&](const std::string&, int led, bool ok) { entered = ok ? led : 0; });
        pilot.wait(0.1f);
        EXPECT_EQ(loginServer.answer(answer), !isLoggedIn);
        EXPECT_EQ(entered, region) << answer;
    }
}

// Only an accepted order and the code 1018 reach the kit; another error or an empty answer must
// not start a payment. An accepted order passes on its url_params, while 1018 goes with an empty
// text.
TEST_F(TXTest, OrdersBeforePayingAndAsksForANewLoginWhenTheOldOneHasEnded) {
    Config->setUid("1017");
    IODefines->openid = "ada";
    IODefines->region = 2;
    const struct {
        const char *answer, *call;
    } cases[] = {{R"({"ret":5})", nullptr},
                 {"", nullptr},
                 {R"({"ret":"0","url_params":"u=1"})", "pay (ILjava/lang/String;I)V 0,u=1,function"},
                 {R"({"ret":1018})", "pay (ILjava/lang/String;I)V 1018,,function"}};
    for (const auto& [answer, call] : cases) {
        buy();
        EXPECT_THAT(
            loginServer.heard.back(),
            HasSubstr("payOrder.game openid=ada&mac=7&openkey=a+b&pay_token=p&itemId=10001&itemCount=1"
                      "&price=5&goodsmeta=Small Bag of Gems*100&goodsurl=icon/res/xiaodaibaoshi&pf=f"
                      "&pfkey=k&zoneid=1&device="));
        // Drops what buy() itself has called, so that only the calls caused by the server's answer
        // are compared.
        kit.calls.clear();
        EXPECT_TRUE(loginServer.answer(answer));
        EXPECT_EQ(kit.calls, call ? std::vector<std::string>{call} : std::vector<std::string>()) << answer;
    }
    // Closed first, since otherwise opened() would hold without the adapter doing anything.
    Login->close();
    kit.answer("pay", "1018");
    EXPECT_EQ(kit.count("loginOut"), 1);
    EXPECT_TRUE(Login->opened());
}

struct WDJTest : KitPlatformTest {
    WDJTest() : KitPlatformTest("WDJ", "com/quillmere/wdj/WDJHelper") {}
    static void closePage() { host::callGame("__SDKWDJ_ClosePage", 0); }
};

// When the page closes first, the kit's answer comes after the login seemed to have failed, and
// must count all the same. When it closes while the server is being asked, that request must go
// on.
TEST_F(WDJTest, IdentifiesThePlayerWhetherThePageClosesEarlyOrLate) {
    const std::function<void()> logIn = [this] { kit.answer("login", "7+key+Ada"); }, close = closePage,
                                identify = [this] { loginServer.answer(R"({"ret":0,"openid":"a"})"); };
    for (const auto& steps : {std::vector{close, logIn, identify}, std::vector{logIn, close, identify},
                              std::vector{logIn, identify, close}}) {
        // With the openid of the round before, closing the page early could bring back that player
        // instead of nobody.
        IODefines->openid = "";
        ConnectServerManager->login();
        pilot.wait(2.6f);
        for (const auto& step : steps) step();
        EXPECT_EQ(greeting(), phrase("KV_LOGIN_WECOME", "Ada"));
        EXPECT_THAT(loginServer.heard, Contains("index.game uid=7&token=key&platform=WDJ&mac=WDJ_7"));
        loginServer.heard.clear();
    }
    enter();
    EXPECT_THAT(loginServer.heard, Contains(HasSubstr("login.game openid=a&")))
        << "the page doesn't open again";
}

// Closing the page without a login leaves a guest, and each tap on the button must open it once
// more: the count is 1, then 2.
TEST_F(WDJTest, AClosedPageCanBeOpenedAgain) {
    pilot.wait(2.6f);
    closePage();
    EXPECT_EQ(greeting(), phrase("KV_LOGIN_GEUST_WECOME"));
    for (int tries = 1; tries <= 2; ++tries) {
        tap("TextButton_jinru");
        EXPECT_EQ(kit.count("relogin"), tries);
        closePage();
    }
    PlatformManager->init("");
    closePage();  // the adapter no longer exists
}

struct NDTest : KitPlatformTest {
    NDTest() : KitPlatformTest("91android", "com/quillmere/sdk91/NDHelper") {}
};

// The code -12 is the one that hasStayed() takes for a cancelled change. Afterwards the greeting
// and the openid are still those of the first login, and the player enters with them.
TEST_F(NDTest, CancellingTheChangeOfAccountKeepsTheOldOne) {
    kit.values["getUserName"] = "Ada";
    kit.answers["login"] = [](auto&) { return R"({"ret":0,"uin":"7","sessionId":"key"})"; };
    kit.answers["switchAccount"] = [](auto&) { return R"({"ret":-12})"; };
    pilot.wait(3.1f);
    loginServer.answer(R"({"ret":0,"openid":"a"})");
    tap("TextButton_denglu");
    EXPECT_EQ(kit.count("switchAccount"), 1);
    EXPECT_EQ(greeting(), phrase("KV_LOGIN_WECOME", "Ada"));
    kit.values["checkLogin"] = true;
    enter();
    EXPECT_THAT(loginServer.heard, Contains(HasSubstr("login.game openid=a&")));
}

}  // namespace
}  // namespace korvalt
