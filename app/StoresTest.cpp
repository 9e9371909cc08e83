#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "app/testing/LocalGameTest.h"
#include "game/testing/ScriptedKit.h"
#include "net/IODefines.h"
#include "server/testing/Client.h"
#include "server/testing/Stores.h"
#include "state/UserData.h"
#include "ui/Windows.h"

// Each build for an app store, from the login screen to gems that are paid for. Only the store's kit is
// played by the test, and the store itself where it reports what was paid.
namespace korvalt {
namespace {

using nlohmann::json;
using server::StorePurchase;
using testing::ElementsAreArray;
using Calls = std::vector<std::string>;

struct Build {
    const char *store, *kit;
    // What the kit says to a login, and what it answers at once.
    std::function<json(const std::string& account, const std::string& token)> login;
    std::map<std::string, host::NativeValue> values;
    // What the kit is told to sell.
    std::function<StorePurchase(const host::NativeCall&)> sale;
    // What the game has called until the city stands there, for a purchase, and for another account.
    Calls entry, purchase, other;
    bool reports = false;          // its purchases itself
    const char* lord = nullptr;    // the method that takes the lord's record, again and again
    const char* leaves = nullptr;  // the one whose function brings the login screen back
};

StorePurchase saleOf(const host::NativeCall& call, const char* uid) {
    const json request = json::parse(call.arguments[0].text());
    return {"order", request["itemId"].dump(), request[uid], request["price"].dump()};
}

const Build builds[] = {
    {.store = "GOOGLE_TOLVANER",
     .kit = "com/quillmere/google/GoogleHelper",
     .login =
         [](auto& account, auto& token) {
             return json{{"ret", "0"}, {"userId", account}, {"sessionId", token}};
         },
     .values = {{"getMac", "a device"}},
     .sale = [](auto& call) { return saleOf(call, "roleId"); },
     .entry = {"setSendOrderCallback (I)V function", "initSDK ()V", "hasSavedToken ()Z",
               "getMac ()Ljava/lang/String;", "getUserName ()Ljava/lang/String;", "checkLogin ()Z",
               "getMac ()Ljava/lang/String;", "getUserName ()Ljava/lang/String;"},
     .purchase =
         {R"(pay (Ljava/lang/String;I)V {"itemId":10001,"itemName":"Small Bag of Gems","openid":"OPENID",)"
          R"("price":5,"roleId":"UID","serverName":1},function)",
          "deleteOrderFromCache (Ljava/lang/String;)V order"},
     .other = {"stopSendOrder ()V", "logout (Z)V true", "clearFbToken ()V", "login (IZ)V function,true",
               "getUserName ()Ljava/lang/String;"},
     .reports = true},
    {.store = "DK",
     .kit = "com/quillmere/DK/DKHelper",
     .login =
         [](auto& account, auto& token) {
             return json{{"state_code", 1021}, {"user_id", account}, {"user_sessionid", token}};
         },
     .values = {{"getDeviceMode", "X9"}, {"getUserName", "ada"}},
     .sale = [](auto& call) { return saleOf(call, "roleId"); },
     .entry = {"setSDKLogoutRequestCallback (I)V function", "getDeviceMode ()Ljava/lang/String;",
               "login (I)V function", "getDeviceMode ()Ljava/lang/String;",
               "getUserName ()Ljava/lang/String;", "checkLogin ()Z"},
     .purchase =
         {R"(pay (Ljava/lang/String;I)V {"exchangeRatio":1,"itemId":10001,"itemName":"Small Bag of Gems",)"
          R"("openid":"OPENID","price":5,"roleId":"UID","serverName":1},function)"},
     .other = {"logout ", "login (I)V function", "getDeviceMode ()Ljava/lang/String;",
               "getUserName ()Ljava/lang/String;"},
     .lord = "ucSdkSubmitExtendData",
     .leaves = "setSDKLogoutRequestCallback"},
};

// A device with that build and its store. Both are there before the game begins.
struct Phone {
    explicit Phone(const Build& b) : build(b), kit(b.kit) {
        host::settings().store = build.store;
        kit.values = build.values;
        kit.answers["login"] = [this](auto&) {
            kit.values["checkLogin"] = true;
            return build.login(account, server::storeToken(build.store, account)).dump();
        };
        kit.answers["pay"] = [this](auto& call) { return pay(build.sale(call)); };
    }
    ~Phone() { host::settings().store = ""; }

    std::string pay(const StorePurchase& purchase) const {
        const std::string data = server::purchaseData(purchase);
        if (build.reports)
            return json{{"ret", 0},
                        {"orderId", purchase.order},
                        {"purchaseData", data},
                        {"signature", server::purchaseSignature(build.store, data)}}
                .dump();
        server::Client store(host::settings().loginUrl);
        return store.ask(server::reportPath(build.store), server::reportOf(build.store, purchase))["msg"];
    }

    const Build& build;
    ScriptedKit kit;
    std::string account = "ada";
};

class StoresTest : public testing::WithParamInterface<Build>, protected Phone, public LocalGameTest {
protected:
    StoresTest() : Phone(GetParam()) {}

    std::string greeting() { return View(pilot.get<Widget>("Label_huanying")).textOf(""); }

    // What the kit has been called for since this was asked last, with words for what differs each time.
    Calls calls() {
        const std::pair<std::string, const char*> words[] = {{Config->uid(), "UID"},
                                                             {IODefines->openid, "OPENID"}};
        Calls calls = std::exchange(kit.calls, {});
        if (build.lord) std::erase_if(calls, [&](auto& call) { return call.starts_with(build.lord); });
        for (std::string& call : calls)
            for (const auto& [value, word] : words)
                for (size_t at; (at = call.find(value)) != call.npos && !value.empty();)
                    call.replace(at, value.size(), word);
        return calls;
    }
};

TEST_P(StoresTest, LogsInAndSells) {
    road.waitFor("TextButton_jinru");
    pilot.picture(std::string("store_") + build.store);
    pilot.tap("TextButton_jinru");
    road.waitFor("tiName");
    pilot.type("tiName", "Ada");
    pilot.tap("TextButton_queren");
    road.waitUntil("the city", [&] { return pilot.sees("zhuUI_neicheng") && !pilot.sees("sceneloading"); });
    EXPECT_THAT(calls(), ElementsAreArray(build.entry));
    pilot.wait(6);
    calls();
    const int gems = UserData->gems();
    openWindow("ChargeWindow");
    road.waitFor("btnBuy");
    pilot.tap("btnBuy");
    road.waitUntil("gems", [&] { return UserData->gems() > gems; });
    EXPECT_THAT(calls(), ElementsAreArray(build.purchase));

    if (build.leaves) {
        kit.answer(build.leaves, "");
    } else {
        openWindow("SettingWindow");
        road.waitFor("chgAccount");
        pilot.tap("chgAccount");
    }
    road.waitFor("TextButton_jinru");
    calls();
    account = "bob";
    kit.values["getUserName"] = account;
    pilot.tap("TextButton_denglu");
    pilot.wait(0.5f);
    if (pilot.sees("queding")) pilot.tap("queding");  // guests are warned
    road.waitUntil("bob", [&] { return greeting() == text("KV_LOGIN_WECOME", account); });
    EXPECT_THAT(calls(), ElementsAreArray(build.other));
}

INSTANTIATE_TEST_SUITE_P(Builds, StoresTest, testing::ValuesIn(builds),
                         [](const auto& build) { return std::string("Store") + build.param.store; });

}  // namespace
}  // namespace korvalt
