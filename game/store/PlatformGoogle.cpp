/*
 * Logs players in as guests of their device or with an account from another service, binds the one
 * to the other, and reports the kit's orders. What becomes of a login depends on the question set
 * by ask(): useLogin() sends the credentials to bind.game while a binding is asked for, and to
 * identify() otherwise. isOutside_ and isKnown_ record how the last attempt went and steer the
 * register button and preLogin(). Orders come straight from a payment or later from the kit's
 * cache, and both ways end in report().
 */
#include "game/store/PlatformGoogle.h"

#include <nlohmann/json.hpp>

#include "base/Config.h"
#include "base/Timers.h"
#include "net/Events.h"

namespace korvalt {
namespace {

constexpr const char* platform = "GOOGLE";  // the same for all editions
// Milliseconds.
constexpr double beforeFailure = 500, beforeOrders = 5000;

enum Code {
    Done = 0,
    NoAnswer = 2,
    WrongParameter = 10,
    Unknown = 11,
    DeviceBound = 14,
    AccountBound = 15,
    FalseCredentials = 20
};

}  // namespace

// The base is built before edition_, so it takes its options from a parameter that is still whole;
// the move comes last.
PlatformGoogle::PlatformGoogle(Edition edition)
    : KitPlatform({.kit = edition.kit,
                   .beforeLogin = edition.beforeLogin,
                   .beforeFailure = beforeFailure,
                   .logs = edition.logs}),
      edition_(std::move(edition)) {}

void PlatformGoogle::execute() {
    // payer_ is read when an order arrives, not here. startOrders() fills it before it lets the
    // kit send.
    const host::NativeCallback takeOrder =
        whileAlive([this](const host::NativeValue& order) { report(recordOf(order), payer_); });
    kit().call("setSendOrderCallback", "(I)V", {takeOrder});
    if (edition_.startsKit) kit().call("initSDK", "()V");
    watch(entryGameOk, [this] { startOrders(); });
}

void PlatformGoogle::notify(const std::string& message) const {
    kit().call("showNotify", "(Ljava/lang/String;)V", {message});
}

void PlatformGoogle::invokeActionComplete(Milestone reached) {
    kit().call("invokeActionComplete", "(I)V", {static_cast<int>(reached)});
}

// --- who the player is ---

host::Query PlatformGoogle::guest() const { return {{"platform", platform}, {"mac", kit().text("getMac")}}; }

void PlatformGoogle::getLoginInfo(IdentityCallback known, bool retry) {
    Login->adapt({.otherAccount = [this] {
        // The login screen may still be waiting to hear who the player is.
        ask(asked() == Asked::Identity ? Asked::Identity : Asked::OtherAccount);
        isOutside_ = true;
        if (isLoggedIn()) {
            loginOut();
            kit().call("clearFbToken", "()V");
        }
        logIn();
    }});
    if (edition_.asksGuests && !kit().flag("hasSavedToken")) {
        // known is moved away only on this path, which returns, so the call of the base below
        // still gets it whole.
        ask(Asked::Identity, std::move(known));
        return identify(guest());
    }
    if (edition_.asksGuests) Login->adapt({.registers = false});
    KitPlatform::getLoginInfo(std::move(known), retry);
}

void PlatformGoogle::preLogin(const std::string& openid, int region, PreLoginCallback done) {
    isOutside_ = false;
    // Skips the guest login only if all three hold: there is an openid, the login server accepted
    // the last login, and the kit is still logged in. After refused(), for example, isKnown_ is
    // false and the device is identified again.
    if (!openid.empty() && isKnown_ && isLoggedIn()) return done(openid, region, true);
    askForEntry(openid, region, std::move(done));
    identify(guest());
}

void PlatformGoogle::switchAccount(IdentityCallback changed) {
    ask(Asked::OtherAccount, std::move(changed));
    loginOut();
    kit().call("clearFbToken", "()V");
    logIn();
}

void PlatformGoogle::loginOut() {
    // Drops a start that is still waiting for its five seconds. Otherwise it would follow the stop
    // below and set the orders going again after the logout.
    orders_.reset();
    kit().call("stopSendOrder", "()V");
    kit().call("logout", "(Z)V", {true});
}

bool PlatformGoogle::openKit(const host::NativeCallback& answered) {
    isOutside_ = true;
    return kit().call("login", "(IZ)V", {answered, true});
}

host::Query PlatformGoogle::credentialsOf(const JsonRecord& answer) const {
    // useLogin() takes these pairs by position, so uid has to stay second and token third.
    return {{"platform", platform}, {"uid", answer.text("userId")}, {"token", answer.text("sessionId")}};
}

void PlatformGoogle::identified(const LoginAnswer&) {
    isKnown_ = true;
    if (isOutside_) Login->adapt({.registers = false});
}

void PlatformGoogle::refused(const LoginAnswer& answer) {
    isKnown_ = false;
    const int code = answer.code();
    notify(code == NoAnswer           ? "net not work"
           : code == FalseCredentials ? "platform verification failed!"
           : code == Unknown          ? "user not exist"
                                      : "unknow error : " + std::to_string(code));
    if (edition_.offersBinding) Login->adapt({.registers = true});
}

void PlatformGoogle::fail() {
    if (edition_.offersBinding) Login->adapt({.registers = true});
    KitPlatform::fail();
}

// --- binding ---

void PlatformGoogle::bindAccount(LoginScreens::Bind, const std::string&,
                                 std::function<void(const Account&)>) {
    ask(Asked::Binding);
    askServer("index.game", guest(), [this](const LoginAnswer& answer) {
        if (!answer.succeeded()) return;
        guest_ = answer.text("openid");
        kit().call("clearFbToken", "()V");
        logIn();
    });
}

void PlatformGoogle::useLogin(const host::Query& credentials) {
    // A binding lasts only until something else is asked. After switchAccount(), say, the login
    // identifies the player instead.
    if (asked() != Asked::Binding) return identify(credentials);
    const host::Query query = {{"platform", platform},
                               {"openid", guest_},
                               {"act", credentials[1].second},
                               {"token", credentials[2].second}};
    askServer("GOOGLE/bind.game", query,
              [this, credentials](const LoginAnswer& answer) { takeBinding(answer.code(), credentials); });
}

void PlatformGoogle::takeBinding(int code, const host::Query& credentials) {
    const bool isBound = code == DeviceBound || code == AccountBound;
    notify(code == Done             ? "Bind account successfully."
           : code == WrongParameter ? "bind failed : param error."
           : code == Unknown        ? "bind failed : user does not exist."
           : code == DeviceBound    ? "bind failed : your device has already bound."
           : code == AccountBound   ? "bind failed : this facebook id has alreay bound."
                                    : "bind failed : unknow error.");
    // Code 15 with entersWhenBound enters with the account as if it had just been bound. Without
    // it the token is cleared and the attempt fails. Code 10 fails too, but leaves the token
    // alone.
    if (code == Done || (isBound && edition_.entersWhenBound)) return identify(credentials);
    if (isBound) kit().call("clearFbToken", "()V");
    KitPlatform::fail();
}

// --- purchases ---

void PlatformGoogle::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    const nlohmann::json request = {{"price", plain(package.pay.number("Price"))},
                                    {"itemName", package.itemName},
                                    {"itemId", package.id},
                                    {"serverName", buyer.region},
                                    {"roleId", buyer.uid},
                                    {"openid", buyer.openid}};
    // Copies the buyer, so that the order stays his even if another player is logged in when the
    // kit answers.
    const auto paid =
        cover([this, buyer](const host::NativeValue& order) { report(recordOf(order), buyer); }, untilTold);
    sellSoon("pay", "(Ljava/lang/String;I)V", {request.dump(), paid});
}

// Lets the kit send the orders that it has kept, because the login server hadn't answered them.
void PlatformGoogle::startOrders() {
    orders_ = setTimeout(
        [this] {
            // Set before the call below, because the callback for the orders that it releases
            // reads payer_.
            payer_ = Buyer::now();
            kit().call("startSendOrder", "(Ljava/lang/String;)V", {payer_.uid});
        },
        beforeOrders);
}

void PlatformGoogle::report(const JsonRecord& order, const Buyer& buyer) const {
    // An order without ret reads as -1 and so counts as unpaid.
    if (order.number("ret", -1) != Done) return;
    host::Query query;
    for (const char* name : {"signature", "priceCurrencyCode", "price", "priceAmountMicros", "device"})
        query.emplace_back(name, order.text(name));
    query.insert(query.end(), {{"uid", buyer.uid},
                               {"region", std::to_string(buyer.region)},
                               {"openid", buyer.openid},
                               {"purchaseData", order.text("purchaseData")}});
    if (edition_.namesStore) query.emplace_back("platform", name);
    const auto settle = [this, id = order.text("orderId")](const LoginAnswer& answer) {
        const bool isSettled = isFinal(answer);
        // A settled order is deleted by the id from the server's answer; an unsettled one is
        // unlocked by the id that the kit gave.
        kit().call(isSettled ? "deleteOrderFromCache" : "unlockOrder", "(Ljava/lang/String;)V",
                   {isSettled ? answer.text("id") : id});
    };
    LoginServer->ask("GOOGLE/payCallback.game", query, whileAlive(settle)).keepForever();
}

}  // namespace korvalt
