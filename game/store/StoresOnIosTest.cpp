/*
 * Tests store adapters against a scripted kit and a scripted login server. Each fixture loads the
 * tables, starts its adapter and enters the game as player 1017. Tests then play the kit's part,
 * through prepared answers or calls to game functions, and compare the requests and kit calls that
 * follow. Requests pile up until asked() takes them, and kit calls until they are cleared, so many
 * tests empty one of them before the step they check.
 */
#include "base/DBCManager.h"
#include "game/store/Adapters.h"
#include "game/testing/LoginScreenTest.h"
#include "game/testing/ScriptedKit.h"
#include "net/Events.h"
#include "net/IODefines.h"
#include "net/PlatformUtils.h"
#include "state/ChargeData.h"

namespace korvalt {
namespace {

using host::NativeFields;
using testing::ElementsAre;
using testing::HasSubstr;

// Enters a game with the store's adapter in place. The tables are loaded first, since charge()
// looks packages up in them.
class StoreTest : public LoginScreenTest {
protected:
    StoreTest(const std::string& store, const std::string& kitClass)
        : LoginScreenTest({}, store, makeAdapter(store)), kit(kitClass) {
        DBCManager->loadAll();
        adapter().execute();
        enterAs("1017", "ada");
    }

    PlatformBase& adapter() { return PlatformManager->currentPlatform(); }
    void charge(int id) { adapter().serverCharge(payPackage(DBCManager->get("Pay", id))); }
    // Sets the uid, openid and region before the event is sent, because its listeners may read
    // them at once.
    void enterAs(const std::string& uid, const std::string& openid) {
        Config->setUid(uid);
        IODefines->openid = openid;
        IODefines->region = 2;
        Config->dispather.send(entryGameOk);
    }
    // The requests that the login server has got since the last call.
    std::vector<std::string> asked() { return std::exchange(loginServer.heard, {}); }

    ScriptedKit kit;
};

struct PlatformAppTest : StoreTest {
    PlatformAppTest() : StoreTest("APPSTORE", "StoreHelper") {}

    // Both receipts of the test carry the same tId, 7, and differ in their text and product.
    static NativeFields receipt(const char* name, const char* product) {
        return {{"result", true}, {"pId", product}, {"tId", "7"}, {"receipt", name}};
    }
};

// Follows two receipts from the payment through another player's entry and a restart, until the
// login server has settled each of them.
TEST_F(PlatformAppTest, KeepsReceiptsWithTheirBuyerUntilTheyAreSettled) {
    const std::string device = PlatformUtils->systemName(),
                      first = "payCallback.game receipt=a+b&device=" + device +
                              "&itemid=10001&openid=ada&price=5&region=2&uid=1017",
                      second = "payCallback.game receipt=c&device=" + device +
                               "&itemid=40005&openid=ada&price=18&region=2&uid=1017";
    kit.answers["pay"] = [](auto& call) {
        // The kit gets product 40005 for package 40002, so everything except 10001 belongs to the
        // second purchase.
        const bool isFirst = call.arguments[0].field("pId").text() == "10001";
        return isFirst ? receipt("a+b", "10001") : receipt("c", "40005");
    };
    charge(10001);
    charge(40002);
    // Package 40002 is sold as product 40005, and the report to the login server names that number
    // too.
    EXPECT_THAT(kit.calls, ElementsAre(HasSubstr("pId=10001"), HasSubstr("pId=40005")));
    asked();
    enterAs("1018", "bob");  // another player enters before the store reports the payment
    pilot.wait(0.1f);
    // Bob is in the game by now, yet both reports name ada and 1017: the buyer is noted when the
    // purchase starts.
    EXPECT_THAT(asked(), ElementsAre(first, second));
    while (loginServer.answer("")) continue;

    // Only the player who has paid reports the payment again, also after a restart of the game.
    enterAs("1018", "bob");
    // The empty answers have settled nothing, but the receipts belong to 1017, so bob's entry
    // sends none of them.
    EXPECT_THAT(asked(), ElementsAre());
    // A new adapter holds nothing in memory, so the receipts have to come from what the old one
    // stored.
    PlatformManager->init("APPSTORE", makeAdapter("APPSTORE"));
    adapter().execute();
    enterAs("1017", "ada");
    EXPECT_THAT(asked(), ElementsAre(first, second));
    // ERROR_SAVE leaves the first receipt open, so it is sent again at the next entry.
    loginServer.answer(R"({"msg":"ERROR_SAVE","id":"7"})");
    // The second receipt has tId 7 and is settled by an answer with id 8, so the id isn't what
    // picks the receipt.
    loginServer.answer(R"({"msg":"SUCCESS","id":"8"})");
    enterAs("1017", "ada");
    EXPECT_THAT(asked(), ElementsAre(first));
    // ERROR_REPEAT settles a receipt just as SUCCESS does.
    loginServer.answer(R"({"msg":"ERROR_REPEAT","id":"7"})");
    enterAs("1017", "ada");
    EXPECT_THAT(asked(), ElementsAre());
}

// A receipt text alone isn't enough: with a result of false, nothing is reported, neither at once
// nor at the next entry.
TEST_F(PlatformAppTest, ReportsNothingThatIsNotPaid) {
    kit.answers["pay"] = [](auto&) { return NativeFields{{"result", false}, {"receipt", "a"}}; };
    asked();
    charge(10001);
    pilot.wait(0.1f);
    enterAs("1017", "ada");
    EXPECT_THAT(asked(), ElementsAre());
}

struct Platform91Test : StoreTest {
    Platform91Test() : StoreTest("91", "NdSdkHelper") {
        // The login answer has no player name, so the kit must be ready to tell it separately.
        kit.values["getUserName"] = NativeFields{{"username", "ada"}};
        kit.answers["login"] = [](auto&) { return login("ada"); };
    }
    static NativeFields login(const std::string& account) {
        return {{"ret", 0}, {"uin", account}, {"sessionid", "key"}};
    }
};

// A logout in the kit must not bring up the login again by itself, since the player has just
// chosen to leave.
TEST_F(Platform91Test, AfterALogoutInTheKitThePlayerLogsInWhenHeEnters) {
    pilot.wait(3);
    // Calls the function that the adapter gave to the kit for logouts.
    kit.answer("setRequestLogoutCallBack", {});
    pilot.wait(4);
    // The one login is that of the start; four seconds after the logout no other has followed.
    EXPECT_EQ(kit.count("login"), 1);
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_GEUST_WECOME"));
    tap("TextButton_jinru");
    EXPECT_EQ(kit.count("login"), 2);
    // The mac is the account with "91_" in front of it.
    EXPECT_EQ(asked().back(), "index.game mac=91_ada&sessionid=key&platform=91&uin=ada");
}

// A change of account starts with switchAccount, but its result comes through the callback of the
// earlier login call.
TEST_F(Platform91Test, TheKitReportsAnotherAccountLikeALogin) {
    pilot.wait(3);
    loginServer.answer(R"({"ret":0,"openid":"ada"})");
    tap("TextButton_denglu");
    EXPECT_EQ(kit.calls.back(), "switchAccount ");
    asked();
    // Changed before the report, so that the name fits the account that is reported next.
    kit.values["getUserName"] = NativeFields{{"username", "bob"}};
    kit.answer("login", login("bob"));
    kit.answer("login", login("eve"));
    // Eve is reported while bob's request is still unanswered, and no request goes out for her.
    EXPECT_THAT(asked(), ElementsAre("index.game mac=91_bob&sessionid=key&platform=91&uin=bob"));
    loginServer.answer(R"({"ret":0,"openid":"bob"})");
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "bob"));
}

// Package 10001 costs 5 and is given the month card's name, so the product name must begin with
// that 5.
TEST_F(Platform91Test, SellsTheMonthCardByItsPrice) {
    LanguageManager->changeLang("zh-CN");
    PayPackage card = payPackage(DBCManager->get("Pay", 10001));
    card.itemName = phrase("KV_GemDescAndIcon_yk.desc");
    kit.calls.clear();
    adapter().serverCharge(card);
    EXPECT_THAT(kit.calls, ElementsAre(HasSubstr("pName=5元月卡")));
}

struct PlatformKYTest : StoreTest {
    PlatformKYTest() : StoreTest("KY", "KYHelper") {}
};

TEST_F(PlatformKYTest, TwoPurchasesInOneSecondAreTwoOrders) {
    // Drops the calls made while the adapter started, so that just the two purchases are counted.
    kit.calls.clear();
    charge(10001);
    charge(10001);
    ASSERT_EQ(kit.calls.size(), 2u);
    // Package, buyer and price are the same in both calls, so it is the order that has to make
    // them differ.
    EXPECT_NE(kit.calls[0], kit.calls[1]);
}

struct PlatformPPTest : StoreTest {
    PlatformPPTest() : StoreTest("PP", "SDK_PP") {
        kit.values["currentUserName"] = "ada";
        // The base fixture has entered as ada. Without an openid the login screen knows no player
        // and has to ask the kit.
        IODefines->openid = "";
        // Gives the login screen time to open the kit's page; showLogin is counted from this first
        // one.
        pilot.wait(2.2f);
        asked();
    }
};

// Covers both orders of the kit's two reports: first the result before the closing, then the
// closing before the result.
TEST_F(PlatformPPTest, ThePageMayCloseBeforeOrAfterItSaysWhoThePlayerIs) {
    host::callGame("__SDKPP_loginResult", "key");
    host::callGame("__SDKPP_ClosePage", 0);
    EXPECT_TRUE(pilot.sees("loadingPanel")) << "the login server hasn't answered yet";
    loginServer.answer(R"({"ret":0,"openid":"ada"})");
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "ada"));

    // Closing the page changes nothing, until the kit reports another player.
    tap("TextButton_denglu");
    host::callGame("__SDKPP_ClosePage", 0);
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "ada"));
    // The adapter asks the kit for the name, so it has to change before the login is reported.
    kit.values["currentUserName"] = "bob";
    host::callGame("__SDKPP_loginResult", "key");
    loginServer.answer(R"({"ret":0,"openid":"bob"})");
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "bob"));
    // One page opened at the start and one at the tap on the login button.
    EXPECT_EQ(kit.count("showLogin"), 2);
}

// Tries to enter after a closed page, an empty answer and a refusal. Each time the player must be
// able to try again.
TEST_F(PlatformPPTest, EntersOnlyWithAnAccount) {
    host::callGame("__SDKPP_ClosePage", 0);
    // The empty text is an answer without a record, and ret 20 is a refusal by the login server.
    for (const char* answer : {"", R"({"ret":20})"}) {
        tap("TextButton_jinru");
        host::callGame("__SDKPP_loginResult", "key");
        EXPECT_THAT(asked(), ElementsAre("index.game platform=PP&token=key"));
        loginServer.answer(answer);
        EXPECT_TRUE(pilot.get<Widget>("TextButton_jinru").enabled());
    }
    tap("TextButton_jinru");
    host::callGame("__SDKPP_ClosePage", 0);
    tap("TextButton_jinru");
    host::callGame("__SDKPP_loginResult", "key");
    loginServer.answer(R"({"ret":0,"openid":"ada","latest":1})");
    // One page at the start, two in the loop and two for the taps after it make five.
    EXPECT_EQ(kit.count("showLogin"), 5);
    pilot.wait(1.2f);  // through the film
    // Region 1 comes from the answer's latest; the fixture had set region 2.
    EXPECT_THAT(asked().back(), HasSubstr("login.game openid=ada&region=1"));
}

TEST_F(PlatformPPTest, LogsOutOfTheGameOnlyFromItsCentre) {
    // The screen must be closed at first, so that its opening shows whether a logoff was followed.
    Login->close();
    host::callGame("__SDKPP_ppLogOff", 0);
    EXPECT_FALSE(Login->opened());
    adapter().showCenter();
    host::callGame("__SDKPP_ppLogOff", 0);
    EXPECT_TRUE(Login->opened());
    // Replaces the adapter while its functions are still known by name. The two calls after it
    // have no expectation: they just must not reach the old object.
    PlatformManager->init("PP");
    host::callGame("__SDKPP_ppLogOff", 0);  // the adapter no longer exists
    host::callGame("__SDKPP_loginResult", "key");
}

// The kit is called after the login server has granted an order. Two purchases wait at once, one
// is refused and one granted.
TEST_F(PlatformPPTest, SellsForAnOrder) {
    Config->setUid("1017");
    IODefines->openid = "a&b";
    kit.calls.clear();
    charge(10001);
    charge(10001);
    // The player changes while both orders are open, and the charge at the end must still name
    // 1017.
    Config->setUid("1018");
    EXPECT_EQ(asked().back(),
              "payOrder.game uid=1017&openid=a&b&amount=5&itemName=Small Bag of Gems&region=2"
              "&itemCount=1&device=" +
                  PlatformUtils->getDeviceName() + "&itemId=10001");
    // A ret of 10 refuses the first order, so the kit hears nothing of it.
    loginServer.answer(R"({"ret":10})");
    EXPECT_THAT(kit.calls, ElementsAre());
    // The code comes as text and the bill number as a number, and both forms must be understood.
    loginServer.answer(R"({"ret":"0","billno":77})");
    // The arguments are price, bill number, item name, uid and region.
    EXPECT_THAT(kit.calls, ElementsAre("doCharge  5,77,Small Bag of Gems,1017,2"));
}

}  // namespace
}  // namespace korvalt
