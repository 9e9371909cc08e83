/*
 * Follows a kit in which the player can log out or change his account at any time. Logging out
 * leads back to the login screen, whose next question is answered with nobody; logins and changes
 * of account share one function for the kit's answers.
 */
#include "game/store/Platform91_ios.h"

#include "base/Language.h"
#include "net/ConnectServerManager.h"
#include "net/PlatformUtils.h"

namespace korvalt {

void Platform91_ios::execute() {
    const host::NativeCallback asked = whileAlive([this](const host::NativeValue&) { left(); });
    kit().callNamed("setRequestLogoutCallBack", {{"funcId", asked}});
}

// The flag must be set before login(), as the question that it answers may follow from that call.
void Platform91_ios::left() {
    hasLeft_ = true;
    ConnectServerManager->login();
}

// The flag is used up here, so the next question opens the kit's login again.
void Platform91_ios::getLoginInfo(IdentityCallback known, bool retry) {
    if (!std::exchange(hasLeft_, false)) return KitPlatform::getLoginInfo(std::move(known), retry);
    ask(Asked::Identity, std::move(known));
    reportNobody();
}

// The kit answers as it does to a login, or asks the game to log out first.
void Platform91_ios::switchAccount(IdentityCallback changed) {
    ask(Asked::OtherAccount, std::move(changed));
    switches_ = true;
    logIn();
}

void Platform91_ios::loginOut() { kit().call("logout"); }

// The change of account passes no function, so its answer comes through the one given at the last
// login. That one looks up answered_ only when it is called, and thus reaches the newest request.
// Since switches_ is used up, a further try is a normal login.
bool Platform91_ios::openKit(const host::NativeCallback& answered) {
    answered_ = answered;
    if (std::exchange(switches_, false)) return kit().call("switchAccount");
    const host::NativeCallback take =
        whileAlive([this](const host::NativeValue& answer) { host::NativeValue(answered_).call(answer); });
    return kit().callNamed("login", {{"loginFunc", take}});
}

host::Query Platform91_ios::credentialsOf(const JsonRecord& answer) const {
    const std::string uin = answer.text("uin");
    return {{"mac", "91_" + uin}, {"sessionid", answer.text("sessionid")}, {"platform", name}, {"uin", uin}};
}

std::string Platform91_ios::nameOf(const LoginAnswer&) const {
    return kit().askNamed("getUserName").field("username").text();
}

// An answer without "ret" counts as not logged in, as the default is -1.
bool Platform91_ios::isLoggedIn() const { return hasLoggedIn(recordOf(kit().askNamed("checkLogin"))); }

void Platform91_ios::serverCharge(const PayPackage& package) {
    const auto [uid, openid, region] = Buyer::now();
    const double price = package.pay.number("Price");
    // The month card is known only by its name in the current language.
    const bool isMonthCard = package.itemName == phrase("KV_GemDescAndIcon_yk.desc");
    sellNamed("buy", {{"pCount", 1},
                      {"orderId",
                       uid + "_" + openid + "_" + std::to_string(region) + "_" + PlatformUtils->systemName()},
                      {"pId", std::to_string(package.id)},
                      {"pName", isMonthCard ? phrase("KV_MC_NAME_91", price) : package.itemName},
                      {"pPrice", price},
                      {"opPrice", price},
                      {"pBuyCall", host::NativeCallback([](const host::NativeValue&) {})}});
}

}  // namespace korvalt
