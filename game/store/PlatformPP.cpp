/*
 * Bridges the PP kit, which answers by calling named functions of the game instead of callbacks
 * given with each call. execute() therefore has to run before a login is opened; the handlers find
 * their state in answered_ and inCenter_. A purchase first gets its billno from a server and only
 * then goes to the kit.
 */
#include "game/store/PlatformPP.h"

#include "host/Device.h"
#include "net/ConnectServerManager.h"
#include "net/PlatformUtils.h"

namespace korvalt {

// The kit calls these functions of the game by their names.
void PlatformPP::execute() {
    // The kit gives a bare token. This wraps it as an answer with ret 0, so that credentialsOf()
    // can read it by name.
    host::setGameFunction("__SDKPP_loginResult", whileAlive([this](const host::NativeValue& token) {
                              const host::NativeFields answer = {{"ret", 0}, {"token", token}};
                              host::NativeValue(answered_).call(answer);
                          }));
    host::setGameFunction("__SDKPP_ClosePage",
                          whileAlive([this](const host::NativeValue&) { pageClosed(); }));
    // The exchange clears the flag, so one visit to the center leads to at most one new login. A
    // logoff that finds the flag unset is ignored.
    host::setGameFunction("__SDKPP_ppLogOff", whileAlive([this](const host::NativeValue&) {
                              if (std::exchange(inCenter_, false)) ConnectServerManager->login();
                          }));
}

std::vector<ServerCountry> PlatformPP::getServerList() const {
    return {{1, "KV_CHINA", "icon/nations/server_china.png", {{1, 1, 1, "KV_IOS_PP_1", true}}}};
}

void PlatformPP::getLoginInfo(IdentityCallback known, bool retry) {
    kit().call("PPlogout");
    PagePlatform::getLoginInfo(std::move(known), retry);
}

bool PlatformPP::openKit(const host::NativeCallback& answered) {
    // showLogin gets no callback, so this one is kept for __SDKPP_loginResult.
    answered_ = answered;
    return kit().call("showLogin");
}

host::Query PlatformPP::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "PP"}, {"token", answer.text("token")}};
}

void PlatformPP::showCenter() {
    // Set first, so that a logoff during the call already finds it.
    inCenter_ = true;
    if (!kit().call("showCenter")) tellMissing();
}

void PlatformPP::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    const double price = package.pay.number("Price");
    const host::Query query = {{"uid", buyer.uid},
                               {"openid", buyer.openid},
                               {"amount", package.pay.text("Price")},
                               {"itemName", package.itemName},
                               {"region", std::to_string(buyer.region)},
                               {"itemCount", "1"},
                               {"device", PlatformUtils->getDeviceName()},
                               {"itemId", std::to_string(package.id)}};
    // Captures copies of what the kit needs, since the answer may come after this method has
    // returned.
    order(query, [this, buyer, price, item = package.itemName](const LoginAnswer& answer) {
        if (answer.code() != 0) return tellMissing();
        sell("doCharge", "", {price, answer.text("billno"), item, buyer.uid, buyer.region});
    });
}

}  // namespace korvalt
