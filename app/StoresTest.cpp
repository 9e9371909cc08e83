/*
 * Runs the game against a local server once per row of a table of store builds, with a scripted
 * kit in place of the store's library. A row says what the kit answers and which calls the game
 * must make to it. Phone turns the row into answers and keeps the current account, which the
 * logins and tokens are made from when they are asked for. StoreGame puts the game on that phone
 * and compares the log of calls, which is emptied whenever it is read, so the order of reading
 * matters. Further tests let the kit be slow, let logins go wrong, and stop the server during a
 * purchase.
 */
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>
#include <regex>

#include "app/testing/LocalGameTest.h"
#include "base/Strings.h"
#include "game/testing/ScriptedKit.h"
#include "net/IODefines.h"
#include "net/PlatformUtils.h"
#include "server/testing/Client.h"
#include "server/testing/Stores.h"
#include "state/UserData.h"
#include "ui/Layers.h"
#include "ui/Windows.h"

// Each build for an app store, from the login screen to gems that are paid for. Only the store's kit is
// played by the test, and the store itself where it reports what was paid.
namespace korvalt {
namespace {

using nlohmann::json;
using server::StorePurchase;
using testing::ElementsAreArray;
using Calls = std::vector<std::string>;

// One row of the table below. Fields that a row leaves out keep the defaults given here, and an
// empty login function marks a store without accounts of its own. Designated initializers must
// follow the order of these members.
struct Build {
    // The store's name goes into the host settings, into tokens and into the test's name, so it
    // has to be unique and made of letters, digits and underscores.
    const char *store, *kit;
    // What the kit says to a login, and what it answers at once.
    std::function<json(const std::string& account, const std::string& token)> login;
    // Copied into the kit at the start. Phone later adds checkLogin at a login and replaces the
    // user names when the player changes.
    std::map<std::string, host::NativeValue> values;
    // What the kit is told to sell.
    std::function<StorePurchase(const host::NativeCall&)> sale;
    // The calls of the game to the kit: until the city is there, for a purchase, and for another account.
    Calls entry, purchase, other;
    // The kit's methods that are answered with a fresh login. A kit that changes accounts through
    // a method of its own lists that too, as with switchAccount.
    std::vector<const char*> logins = {"login"};
    const char* pays = "pay";
    bool changes = true;           // whether the account can be changed in the game
    bool reports = false;          // whether the client reports purchases, not the store
    bool named = false;            // whether the kit exchanges named values
    // Calls that begin with this name are dropped from the log, because their number depends on
    // how long the game has run.
    const char* lord = nullptr;    // the method that takes the lord's record, again and again
    const char* leaves = nullptr;  // the one whose function brings the login screen back
    // What the kit says without being given a function for it.
    std::function<void(ScriptedKit&, std::function<host::NativeValue()> logIn)> script = {};
};

// Reads a purchase from the JSON in the call's first argument. dump() turns the number 10001 into
// the text "10001", but would leave quotes around a text, so item and price must name numbers and
// uid a text. All three must be present, as a const json can't add a missing key.
StorePurchase saleOf(const host::NativeCall& call, const char* uid, const char* item = "itemId",
                     const char* price = "price") {
    const json request = json::parse(call.arguments[0].text());
    return {"order", request[item].dump(), request[uid], request[price].dump()};
}
// "1017_2_10001"
StorePurchase saleOf(const std::string& order) {
    // The example gives the package "10001" from the third piece and the lord "1017" from the
    // first. Pieces after the third are ignored, and with fewer than three at() throws.
    const std::vector<std::string> pieces = split(order, "_");
    return {"order", pieces.at(2), pieces.at(0)};
}

// The expected calls are written as the kit logs them, after StoreGame::calls() has put UID,
// OPENID, TOKEN, SYSTEM and * in place of changing values. They are compared exactly and in order,
// so a call that the game adds, drops or moves has to be changed here too.
const Build builds[] = {
    {.store = "GOOGLE_TOLVANER",
     .kit = "com/quillmere/google/GoogleHelper",
     .login =
         [](auto& account, auto& token) {
             // Here ret is the text "0", while other rows give the number 0. The types are part of
             // what the client has to understand, so don't make them alike.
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
    {.store = "360",
     .kit = "com/quillmere/qihoo/QihooHelper",
     .login =
         [](auto&, auto& token) {
             // The answer doesn't name the account. The "ada" in the setLoginInfo call expected
             // below therefore has to reach the client by another way than this answer.
             return json{{"ret", 0}, {"authorizationCode", token}};
         },
     .values = {{"getDeviceMode", "X9"}},
     .sale =
         [](auto& call) {
             // This kit is asked for a hundredth of the unit that the others use: the request says
             // 500 for a bag that costs 5, so 500 / 100 gives the "5" that the store reports.
             StorePurchase sale = saleOf(call, "rId", "pId", "pPrice");
             sale.price = std::to_string(std::stoi(sale.price) / 100);
             return sale;
         },
     .entry = {"getDeviceMode ()Ljava/lang/String;", "login (I)V function",
               "getDeviceMode ()Ljava/lang/String;",
               R"(setLoginInfo (Ljava/lang/String;)V {"id":"ada","token":"TOKEN","username":"ada"})",
               "checkLogin ()Z"},
     .purchase =
         {R"(pay (Ljava/lang/String;I)V {"appName":"Stelvane","ext1":"SYSTEM","ext2":1,"pId":10001,)"
          R"("pName":"Small Bag of Gems","pPrice":500,)"
          R"("payUrl":"http://127.0.0.1:8080/360/payCallback.game","rId":"UID","rName":"Ada"},function)"},
     .other = {"switchAccount (I)V function", "getDeviceMode ()Ljava/lang/String;",
               R"(setLoginInfo (Ljava/lang/String;)V {"id":"bob","token":"TOKEN","username":"bob"})"},
     .logins = {"login", "switchAccount"}},
    {.store = "91android",
     .kit = "com/quillmere/sdk91/NDHelper",
     .login =
         [](auto& account, auto& token) {
             return json{{"ret", "0"}, {"uin", account}, {"sessionId", token}};
         },
     .values = {{"getUserName", "ada"}},
     .sale = [](auto& call) { return saleOf(call, "uid", "pId", "pPrice"); },
     .entry = {"setInitCompleteCallBack (I)V function", "login (I)V function",
               "getUserName ()Ljava/lang/String;", "checkLogin ()Z"},
     .purchase = {R"(pay (Ljava/lang/String;I)V {"openid":"OPENID","pCount":1,"pId":10001,)"
                  R"("pName":"Small Bag of Gems","pOrderId":"UID_OPENID_1_SYSTEM","pPrice":5,"region":1,)"
                  R"("timeStamp":*,"uid":"UID"},function)"},
     .other = {"switchAccount (I)V function", "getUserName ()Ljava/lang/String;"},
     .logins = {"login", "switchAccount"}},
    {.store = "HW",
     .kit = "com/quillmere/huawei/HWHelper",
     .login =
         [](auto&, auto& token) {
             return json{{"ret", 0}, {"token", token}};
         },
     .values = {{"getDeviceMode", "X9"}, {"getUserName", "ada"}},
     .sale = [](auto& call) { return saleOf(call, "uid"); },
     .entry = {"getDeviceMode ()Ljava/lang/String;", "login (I)V function",
               "getDeviceMode ()Ljava/lang/String;", "getUserName ()Ljava/lang/String;", "checkLogin ()Z"},
     .purchase = {R"(pay (Ljava/lang/String;I)V {"itemId":10001,"itemName":"Small Bag of Gems",)"
                  R"("openid":"OPENID","price":5,"serverName":1,"uid":"UID"},function)"},
     .other = {"logout ", "login (I)V function", "getDeviceMode ()Ljava/lang/String;",
               "getUserName ()Ljava/lang/String;"}},
    {.store = "TX",
     .kit = "com/quillmere/tencent/TencentHelper",
     .login =
         [](auto& account, auto& token) {
             return json{{"ret", 0},         {"openid", account}, {"access_token", token},
                         {"pay_token", "p"}, {"pf", "f"},         {"pfkey", "k"}};
         },
     .values = {{"getDeviceMode", "X9"}, {"getUserName", "ada"}},
     .sale =
         [](auto& call) {
             // The order is in the second argument. "order=abc&price=5" splits into "order=abc"
             // and "price=5", of which the parts after the equals signs are kept. Package and lord
             // stay empty because this text names neither, so the order must be enough to find
             // them.
             const std::vector<std::string> order = split(call.arguments[1].text(), "&");
             return StorePurchase{split(order.at(0), "=").at(1), "", "", split(order.at(1), "=").at(1)};
         },
     .entry = {"getDeviceMode ()Ljava/lang/String;", "login (I)V function",
               "getDeviceMode ()Ljava/lang/String;", "getMid (I)V function",
               "getUserName ()Ljava/lang/String;", "checkLogin ()Z"},
     .purchase = {"pay (ILjava/lang/String;I)V 0,order=*&price=5,function"},
     .other = {"loginOut ", "login (I)V function", "getDeviceMode ()Ljava/lang/String;",
               "getMid (I)V function", "getUserName ()Ljava/lang/String;"}},
    {.store = "MI",
     .kit = "com/quillmere/MI/MIHelper",
     .login =
         [](auto& account, auto& token) {
             return json{{"ret", 0}, {"openid", account}, {"access_token", token}};
         },
     .values = {{"getDeviceMode", "X9"}, {"getUserName", "ada"}},
     .sale = [](auto& call) { return saleOf(call, "roleId", "itemId", "mibi"); },
     .entry = {"getDeviceMode ()Ljava/lang/String;", "login (I)V function",
               "getDeviceMode ()Ljava/lang/String;", "getUserName ()Ljava/lang/String;", "checkLogin ()Z"},
     .purchase = {R"(pay (Ljava/lang/String;I)V {"gameVIP":1,"itemId":10001,"mibi":5,"partyName":1,)"
                  R"("roleId":"UID","roleName":"Ada","serverName":1,"userBalance":50,"userLevel":1},)"
                  R"(function)"},
     .changes = false},
    {.store = "UC",
     .kit = "com/quillmere/uc/UCHelper",
     .login =
         [](auto&, auto& token) {
             return json{{"ret", 0}, {"sid", token}};
         },
     .values = {{"getDeviceMode", "X9"}},
     .sale = [](auto& call) { return saleOf(call.arguments[0].text()); },
     .entry = {"getDeviceMode ()Ljava/lang/String;", "ucSdkLogin (I)V function",
               "getDeviceMode ()Ljava/lang/String;", "checkLogin ()Z"},
     .purchase = {"ucSdkPay (Ljava/lang/String;Ljava/lang/String;II)V UID_1_10001_SYSTEM,,5,function"},
     .other = {"ucSdkLogout (I)V function", "ucSdkLogin (I)V function", "getDeviceMode ()Ljava/lang/String;"},
     .logins = {"ucSdkLogin"},
     .pays = "ucSdkPay",
     .lord = "ucSdkSubmitExtendData"},
    {.store = "WDJ",
     .kit = "com/quillmere/wdj/WDJHelper",
     .login = [](auto& account, auto& token) { return json(account + "+" + token + "+" + account); },
     .sale = [](auto& call) { return saleOf(call.arguments[0].text()); },
     .entry = {"login (II)V function,function"},
     .purchase = {"pay (Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;II)V "
                  "UID_1_10001,korvalt,Small Bag of Gems,5,function"},
     .other = {"relogin (II)V function,function"},
     .logins = {"login", "relogin"}},
    {.store = "APPSTORE",
     .kit = "StoreHelper",
     .sale =
         [](auto& call) {
             // A named kit gets one argument with fields instead of JSON. Lord and price can be
             // left out, since Phone::pay() puts just the package and the order into this store's
             // receipt.
             return StorePurchase{"order", call.arguments[0].field("pId").text()};
         },
     .purchase = {"pay  {pBuyCall=function pId=10001}"},
     .reports = true,
     .named = true},
    {.store = "91",
     .kit = "NdSdkHelper",
     .login =
         [](auto& account, auto& token) {
             return json{{"ret", 0}, {"uin", account}, {"sessionid", token}};
         },
     .values = {{"getUserName", host::NativeFields{{"username", "ada"}}}},
     .sale =
         [](auto& call) {
             // The lord is the first piece of an order such as UID_OPENID_1_SYSTEM. The package
             // isn't part of that order and comes from its own field.
             const host::NativeValue& request = call.arguments[0];
             return StorePurchase{"order", request.field("pId").text(),
                                  split(request.field("orderId").text(), "_").at(0),
                                  std::to_string(request.field("opPrice").number())};
         },
     .entry = {"setRequestLogoutCallBack  {funcId=function}", "login  {loginFunc=function}", "getUserName ",
               "checkLogin "},
     .purchase = {"buy  {opPrice=5 orderId=UID_OPENID_1_SYSTEM pBuyCall=function pCount=1 pId=10001 "
                  "pName=Small Bag of Gems pPrice=5}"},
     .other = {"switchAccount ", "getUserName "},
     .pays = "buy",
     .named = true,
     .leaves = "setRequestLogoutCallBack",
     .script =
         [](auto& kit, auto logIn) {
             // The game passes no function to switchAccount, so the new login goes to the function
             // that it gave to login earlier. logIn() runs at the time of the call and thus
             // answers for the account that is current then.
             kit.answers["switchAccount"] = [&kit, logIn](auto&) {
                 kit.answer("login", logIn());
                 return host::NativeValue();
             };
         }},
    {.store = "KY",
     .kit = "KYHelper",
     .login =
         [](auto&, auto& token) {
             return json{{"ret", 0}, {"tokenkey", token}};
         },
     .sale =
         [](auto& call) {
             // UID-1-10001-SYSTEM-* is split at the hyphens: piece 0 is the lord and piece 2 the
             // package.
             const host::NativeValue& request = call.arguments[0];
             const std::vector<std::string> order = split(request.field("orderId").text(), "-");
             return StorePurchase{"order", order.at(2), order.at(0), request.field("pPrice").text()};
         },
     .entry = {"setRequestLogoutCallBack  {funcId=function}", "login  {loginFunc=function}", "checkLogin "},
     .purchase = {"pay  {orderId=UID-1-10001-SYSTEM-* pName=Small Bag of Gems pPrice=5 sId=1}"},
     .other = {"switchAccount  {}", "login  {loginFunc=function}"},
     .named = true,
     .script =
         [](auto& kit, auto) {
             // Unlike the kit above, this one reports a logout instead of a new login. The game
             // then has to call login itself, which is why that call follows switchAccount in the
             // expected list.
             kit.answers["switchAccount"] = [&kit](auto&) {
                 kit.answer("setRequestLogoutCallBack", {});
                 return host::NativeValue();
             };
         }},
    {.store = "PP",
     .kit = "SDK_PP",
     .login = [](auto&, auto& token) { return json(token); },
     .values = {{"currentUserName", "ada"}},
     .sale =
         [](auto& call) {
             // The arguments are the price, the order, the name of the goods, the lord and a
             // number. As the order stands for the purchase, package and lord stay empty in the
             // report.
             return StorePurchase{call.arguments[1].text(), "", "",
                                  std::to_string(call.arguments[0].number())};
         },
     .entry = {"PPlogout ", "showLogin ", "currentUserName "},
     .purchase = {"doCharge  5,*,Small Bag of Gems,UID,1"},
     .other = {"showLogin ", "currentUserName "},
     .pays = "doCharge",
     .script =
         [](auto& kit, auto logIn) {
             // showLogin gets no function either. The result goes to a global function of the
             // game, and it arrives before showLogin has returned.
             kit.answers["showLogin"] = [logIn](auto&) {
                 host::callGame("__SDKPP_loginResult", logIn());
                 return host::NativeValue();
             };
         }},
};

// A device with that build and its store. Both are there before the game begins.
struct Phone {
    // The answers are functions that read the account when they are called, so a later be()
    // changes what the kit says without setting them up again. The row's script comes last and can
    // thus replace any answer set before it.
    explicit Phone(const Build& b) : build(b), kit(b.kit) {
        host::settings().store = build.store;
        kit.values = build.values;
        for (const char* login : build.logins) kit.answers[login] = [this](auto&) { return logIn(); };
        kit.answers[build.pays] = [this](auto& call) { return pay(build.sale(call)); };
        // Answers at once that the kit is ready, for the builds that wait for it. SlowKitTest
        // takes this away.
        kit.answers["setInitCompleteCallBack"] = [](auto&) { return ""; };
        if (build.script) build.script(kit, [this] { return logIn(); });
    }
    // The setting is global to the process and would otherwise reach the next test.
    ~Phone() { host::settings().store = ""; }

    // Made anew from the current account, so that it changes together with be().
    std::string token() const { return server::storeToken(build.store, account); }
    // Gives the kit's answer to a login in the form that the build expects: plain text, JSON as
    // text, or named values.
    host::NativeValue logIn() {
        // From the first login on the kit says that somebody is logged in. A named kit says so
        // with ret 0 instead of a plain true.
        kit.values["checkLogin"] = build.named ? host::NativeFields{{"ret", 0}} : host::NativeValue(true);
        const json answer = build.login(account, token());
        // A login that is one text, such as "ada+token+ada", must go out as it is, because dump()
        // would put quotes around it.
        if (answer.is_string()) return answer.get<std::string>();
        if (!build.named) return answer.dump();
        host::NativeFields fields;
        // Named values are either texts or whole numbers here. A row whose login holds nested JSON
        // would make get<int>() throw.
        for (const auto& [name, value] : answer.items())
            fields[name] = value.is_string() ? host::NativeValue(value.get<std::string>()) : value.get<int>();
        return fields;
    }
    // Another player takes the phone.
    void be(const std::string& name) {
        // Nothing is sent to the game yet: the new name shows when the game next asks for it or
        // logs in. Both names for the user are set because the kits differ in which one they
        // offer.
        account = name;
        kit.values["getUserName"] =
            build.named ? host::NativeFields{{"username", name}} : host::NativeValue(name);
        kit.values["currentUserName"] = name;
    }

    // Settles a purchase by one of three ways. Two of them hand the client a receipt to pass on,
    // as named values or as signed JSON; in the third the store tells the server itself and the
    // client gets the server's message.
    host::NativeValue pay(const StorePurchase& purchase) const {
        const std::string data = server::purchaseData(purchase);
        if (build.reports && build.named)
            return host::NativeFields{{"result", true},
                                      {"pId", purchase.package},
                                      {"tId", purchase.order},
                                      {"receipt", server::storeReceipt(purchase.package, purchase.order)}};
        // The signature is made from the very text that is sent as purchaseData, so the two must
        // come from the same string.
        if (build.reports)
            return json{{"ret", 0},
                        {"orderId", purchase.order},
                        {"purchaseData", data},
                        {"signature", server::purchaseSignature(build.store, data)}}
                .dump();
        // This way needs a running server, and the report is made before the kit answers the game.
        server::Client store(host::settings().loginUrl);
        return std::string(
            store.ask(server::reportPath(build.store), server::reportOf(build.store, purchase))["msg"]);
    }

    // A reference to the row, not a copy, so the row has to outlive the phone. Those in the table
    // and the parameters of a test do.
    const Build& build;
    ScriptedKit kit;
    // The rows and their expected calls contain this name, so it can't be changed here alone.
    std::string account = "ada";
};

// Phone must stay the first base: bases are built in order and destroyed in reverse, so the
// store's name and its kit are there before the game starts and until it has ended.
class StoreGame : protected Phone, public LocalGameTest {
protected:
    explicit StoreGame(const Build& build) : Phone(build) {}

    // Expects the login screen, or waits for it, and creates the lord Ada, whose name appears in
    // some of the expected purchases.
    void enter() {
        road.waitFor("TextButton_jinru");
        pilot.tap("TextButton_jinru");
        road.waitFor("tiName");
        pilot.type("tiName", "Ada");
        pilot.tap("TextButton_queren");
        // The sight of the city isn't enough, since the loading scene may still be there.
        road.waitUntil("the city",
                       [&] { return pilot.sees("zhuUI_neicheng") && !pilot.sees("sceneloading"); });
    }
    // Returns right after the tap. Callers wait for whatever sign of the purchase suits their
    // test.
    void buy() {
        openWindow("ChargeWindow");
        road.waitFor("btnBuy");
        pilot.tap("btnBuy");
    }

    std::string greeting() { return View(pilot.get<Widget>("Label_huanying")).textOf(""); }

    // The calls to the kit since the last time, with words in place of the values that differ each time.
    Calls calls() {
        // Looked up at each reading, because uid, openid and token change with the player and may
        // still be empty before a login.
        const std::pair<std::string, const char*> words[] = {{Config->uid(), "UID"},
                                                             {IODefines->openid, "OPENID"},
                                                             {token(), "TOKEN"},
                                                             {PlatformUtils->systemName(), "SYSTEM"}};
        // Takes the log and leaves an empty one, so a bare calls() serves to forget what happened
        // so far.
        Calls calls = std::exchange(kit.calls, {});
        if (build.lord) std::erase_if(calls, [&](auto& call) { return call.starts_with(build.lord); });
        // Covers what can't be looked up, such as times and order numbers: timeStamp":123, becomes
        // timeStamp":*, up to the first character that isn't part of a word. The prefix SYSTEM-
        // exists only after the words have been put in, so this has to run after them.
        static const std::regex unknown(R"((timeStamp":|order=|SYSTEM-|doCharge  5,)\w+)");
        for (std::string& call : calls) {
            // The search starts from the beginning after every replacement, so a word must not
            // contain the value it stands for, or the loop wouldn't end. An empty value is found
            // everywhere and is skipped for the same reason.
            for (const auto& [value, word] : words)
                for (size_t at; (at = call.find(value)) != call.npos && !value.empty();)
                    call.replace(at, value.size(), word);
            call = std::regex_replace(call, unknown, "$1*");
        }
        return calls;
    }
};

struct StoresTest : testing::WithParamInterface<Build>, StoreGame {
    StoresTest() : StoreGame(GetParam()) {}
};

// Follows one player from the login screen through a purchase and then lets bob take over the
// phone. The log is read after each part, so that each expected list starts from an empty one.
TEST_P(StoresTest, LogsInAndSells) {
    road.waitFor("TextButton_jinru");
    pilot.picture(std::string("store_") + build.store);
    EXPECT_EQ(pilot.sees("TextButton_denglu"), build.changes);
    enter();
    EXPECT_THAT(calls(), ElementsAreArray(build.entry));
    pilot.wait(6);
    // Drops the calls made while the city settled, so that the next list holds the purchase alone.
    calls();
    const int gems = UserData->gems();
    buy();
    road.waitFor("sec_fuchuang_renwujiangli");  // says what has come
    pilot.tap("sec_fuchuang_renwujiangli");
    pilot.wait(0.5f);
    EXPECT_GT(UserData->gems(), gems);
    EXPECT_THAT(calls(), ElementsAreArray(build.purchase));

    // Some kits can end the session themselves, which is played by calling the function they were
    // given. With the others the player goes through the settings.
    if (build.leaves) {
        kit.answer(build.leaves, "");
    } else {
        openWindow("SettingWindow");
        road.waitFor("friendBtn");
        EXPECT_EQ(pilot.sees("chgAccount"), build.changes);
        // Such a build must not offer another account, and its row has no calls for one.
        if (!build.changes) return;
        pilot.tap("chgAccount");
    }
    road.waitFor("TextButton_jinru");
    if (!build.login) return;  // these accounts are the game's own
    // The way back to the login screen may call the kit as well. The expected list begins with the
    // tap on the button below.
    calls();
    // Has to come before the tap, because the kit answers a login at once with the account of that
    // moment.
    be("bob");
    pilot.tap("TextButton_denglu");
    pilot.wait(0.5f);
    if (pilot.sees("queding")) pilot.tap("queding");  // guests are warned
    road.waitUntil("bob", [&] { return greeting() == phrase("KV_LOGIN_WECOME", account); });
    EXPECT_THAT(calls(), ElementsAreArray(build.other));
}

// Gives names such as Store360, so that a failure shows which build it belongs to.
INSTANTIATE_TEST_SUITE_P(Builds, StoresTest, testing::ValuesIn(builds),
                         [](const auto& build) { return std::string("Store") + build.param.store; });

// The store must be in the table, as the result is used without a look at the end. It refers into
// the table itself and so stays valid for the phone that keeps it.
const Build& buildFor(const std::string& store) { return *std::ranges::find(builds, store, &Build::store); }

// Uses a build whose first expected call is setInitCompleteCallBack, so the game has something to
// wait for.
struct SlowKitTest : StoreGame {
    SlowKitTest() : StoreGame(buildFor("91android")) {}
};

// Without the prepared answer the game has to stay on its startup screen, even after a wait of 5.
// The test then answers by hand, and the login screen must follow.
TEST_F(SlowKitTest, TheLoginScreenWaitsForTheKit) {
    kit.answers.erase("setInitCompleteCallBack");
    road.waitUntil("the kit", [&] { return kit.count("setInitCompleteCallBack") == 1; });
    pilot.wait(5);
    pilot.picture("store_91android_waits");
    EXPECT_TRUE(pilot.sees("startup"));
    EXPECT_FALSE(pilot.sees("dengluloading_1"));
    kit.answer("setInitCompleteCallBack", "");
    road.waitFor("TextButton_jinru");
    EXPECT_FALSE(pilot.sees("startup"));
}

// What may go wrong while a store and the login server are asked who the player is.
struct Trouble {
    const char* name;
    // Called while the login screen is still loading. It may change the kit's answers or stop the
    // server, and the test undoes both.
    std::function<void(Phone&, server::LocalServer&)> begin;
    // Whether the player must be greeted and get in at his first try in spite of it.
    bool isHarmless = false;
};

using Answers = std::function<host::NativeValue(const host::NativeCall&)>;
// Replaces the answer of each login method of the build, so that one trouble fits kits whose
// methods have different names.
void answerLogins(Phone& phone, const Answers& answer) {
    for (const char* login : phone.build.logins) phone.kit.answers[login] = answer;
}
// Keeps the pointer and not the text, so it is meant for string literals.
auto says(const char* answer) {
    return [answer](Phone& phone, auto&) { answerLogins(phone, [answer](auto&) { return answer; }); };
}

// The fixed answers carry both ret and state_code, as the builds tried here differ in which one
// they use. HasNoCredential has the codes of a success but neither account nor token.
const Trouble troubles[] = {
    {"Fails", says(R"({"ret":5,"state_code":5})")},
    {"HasNoCredential", says(R"({"ret":0,"state_code":1021})")},
    {"StaysSilent", [](Phone& phone, auto&) { phone.kit.answers.clear(); }},
    {"ThinksBetterOfIt",
     [](Phone& phone, auto&) {
         // Answers one login twice: first a success through the function, then a failure as the
         // returned answer. The failure must not undo the login. This relies on the function being
         // the first argument, as it is in the three builds below.
         answerLogins(phone, [&phone](const host::NativeCall& call) {
             call.arguments[0].call(phone.logIn());
             return R"({"ret":5,"state_code":5})";
         });
     },
     true},
    {"IsMissing", [](Phone& phone, auto&) { phone.kit.isMissing = true; }},
    {"IsForged",
     [](Phone& phone, auto&) {
         // The answer has the right form, but its token isn't the one that storeToken() makes for
         // the account. Named values are left out here because none of the three builds uses them.
         answerLogins(phone, [&phone](auto&) {
             const json answer = phone.build.login(phone.account, "forged");
             return answer.is_string() ? answer.get<std::string>() : answer.dump();
         });
     }},
    {"HasNoServer", [](auto&, server::LocalServer& server) { server.stop(); }},
};

struct StoreTroubleTest : testing::WithParamInterface<std::tuple<const char*, Trouble>>, StoreGame {
    // Gives the kit a remembered account, so that a login can be under way from the start also
    // where the game first asks for a saved token.
    StoreTroubleTest() : StoreGame(buildFor(std::get<0>(GetParam()))) {
        kit.values["hasSavedToken"] = true;
        kit.values["getUserName"] = account;
    }
};

// Starts a trouble during loading, lets the player try once, then puts things right and expects
// him to get in without a restart of the game.
TEST_P(StoreTroubleTest, ThePlayerTriesAgainAndGetsIn) {
    const Trouble& trouble = std::get<1>(GetParam());
    // Copied before the trouble begins, since it may replace the answers or clear them all.
    const auto answers = kit.answers;
    road.waitFor("dengluloading_1");
    trouble.begin(*this, server);
    road.waitFor("TextButton_jinru", 40);
    // Fails in both directions: a harmless trouble must end in a greeting by name, and any other
    // must not.
    EXPECT_EQ(greeting() == phrase("KV_LOGIN_WECOME", account), trouble.isHarmless);
    pilot.tap("TextButton_jinru");
    // The button must be enabled and nothing may be left in the waiting layer, or the player would
    // be stuck.
    const auto mayTryAgain = [&] {
        return pilot.get<Widget>("TextButton_jinru").enabled() &&
               (*Layers)[Layer::Waiting].children().empty();
    };
    EXPECT_TRUE(pilot.until([&] { return pilot.sees("tiName") || mayTryAgain(); }, 16));
    const bool isIn = pilot.sees("tiName");
    // A trouble that isn't harmless may still let the player in at this point; being kept out is a
    // failure just for the harmless one.
    EXPECT_TRUE(isIn || !trouble.isHarmless);

    kit.answers = answers;
    kit.isMissing = false;
    // Among the troubles HasNoServer alone stops the server, so for the rest it still runs.
    if (!server.runs()) server.start();
    if (!isIn) pilot.tap("TextButton_jinru");
    road.waitFor("tiName");
}

// Combines 3 builds with 7 troubles into 21 tests, with names such as DKFails.
INSTANTIATE_TEST_SUITE_P(Troubles, StoreTroubleTest,
                         testing::Combine(testing::Values("DK", "GOOGLE_TOLVANER", "WDJ"),
                                          testing::ValuesIn(troubles)),
                         [](const auto& test) {
                             return std::string(std::get<0>(test.param)) + std::get<1>(test.param).name;
                         });

// This build reports purchases itself and with named values, so a receipt can be made while no
// server runs.
struct ReceiptTest : StoreGame {
    ReceiptTest() : StoreGame(buildFor("APPSTORE")) {}
};

// Only the client learns from this store what was paid.
TEST_F(ReceiptTest, WhatIsPaidArrivesOnceWhenTheServerIsBack) {
    enter();
    const int gems = UserData->gems();
    // The server stops before the kit answers, so the client holds a receipt that it can't deliver
    // yet.
    kit.answers["pay"] = [this](auto& call) {
        server.stop();
        return pay(build.sale(call));
    };
    buy();
    road.waitFor("sceneloading");
    server.start();
    EXPECT_TRUE(entersAgain());
    // Nothing is bought again here: the gems have to come from the receipt that the client kept.
    road.waitUntil("gems", [&] { return UserData->gems() > gems; });
    const int paid = UserData->gems();
    // A second break and return would bring the gems again if the client still sent the receipt
    // and the server counted it twice.
    server.stop();
    road.waitFor("sceneloading");
    server.start();
    EXPECT_TRUE(entersAgain());
    // Leaves time for a repeated receipt to arrive before the gems are compared.
    pilot.wait(1);
    EXPECT_EQ(UserData->gems(), paid);
}

}  // namespace
}  // namespace korvalt
