/*
 * Connects the game with the DK kit: it turns login answers into credentials, passes on the lord's
 * record and starts payments. A logout that the kit asks for is carried out here and followed by a
 * new login.
 */
#include "game/store/PlatformDK.h"

#include <nlohmann/json.hpp>

#include "net/ConnectServerManager.h"

namespace korvalt {

void PlatformDK::execute() {
    const host::NativeCallback left = whileAlive([this](const host::NativeValue&) {
        loginOut();
        ConnectServerManager->login();
    });
    kit().call("setSDKLogoutRequestCallback", "(I)V", {left});
}

// This kit tells of a login by state_code 1021; an answer with another number isn't a login.
bool PlatformDK::hasLoggedIn(const JsonRecord& answer) const {
    constexpr int loggedIn = 1021;
    return answer.number("state_code") == loggedIn;
}

host::Query PlatformDK::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "DK"}, {"uid", answer.text("user_id")}, {"session", answer.text("user_sessionid")}};
}

void PlatformDK::loginOut() { kit().call("logout"); }

void PlatformDK::extendData() {
    kit().call("ucSdkSubmitExtendData", "(Ljava/lang/String;)V", {lordRecord()});
}

void PlatformDK::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    const nlohmann::json request = {
        {"exchangeRatio", 1},           {"price", plain(package.pay.number("Price"))},
        {"itemName", package.itemName}, {"itemId", package.id},
        {"serverName", buyer.region},   {"roleId", buyer.uid},
        {"openid", buyer.openid}};
    const auto tellLate = whileAlive([this] { kit().call("showTimeoutAlert", "()V"); });
    // The handler is empty, so the payment's result changes nothing here. Only lateness has an
    // effect, the kit's own alert.
    sell("pay", "(Ljava/lang/String;I)V", {request.dump(), cover({}, tenSeconds, tellLate)});
}

}  // namespace korvalt
