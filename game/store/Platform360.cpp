/*
 * Logs players in with a code that the login server exchanges for a token, and hands the token
 * back to the kit. Purchases go to the kit as one JSON text, whose result the game ignores here.
 */
#include "game/store/Platform360.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "host/Settings.h"
#include "net/PlatformUtils.h"
#include "state/UserData.h"

namespace korvalt {

bool Platform360::openKit(const host::NativeCallback& answered) {
    return kit().call(isSwitching() ? "switchAccount" : "login", "(I)V", {answered});
}

host::Query Platform360::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "360"}, {"authorizationCode", answer.text("authorizationCode")}};
}

// A player without a name is greeted with his number at the store.
std::string Platform360::nameOf(const LoginAnswer& answer) const {
    const std::string name = answer.text("name");
    return name.empty() ? storeIdOf(answer) : name;
}

// The login server has exchanged the kit's code for a token, which the kit needs, too.
void Platform360::identified(const LoginAnswer& answer) {
    const nlohmann::json login = {
        {"id", storeIdOf(answer)}, {"username", answer.text("name")}, {"token", answer.text("access_token")}};
    kit().call("setLoginInfo", "(Ljava/lang/String;)V", {login.dump()});
}

// The price is sent in hundredths. Rounding matters: 19.99 * 100 is slightly below 1999 as a
// double, and cutting it off would give 1998. The buyer is read once, so that uid and region
// belong together.
void Platform360::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    const nlohmann::json request = {{"appName", "Stelvane"},
                                    {"payUrl", host::settings().callbackOf360},
                                    {"pName", package.itemName},
                                    {"pId", package.id},
                                    {"pPrice", std::lround(package.pay.number("Price") * 100)},
                                    {"rId", buyer.uid},
                                    {"rName", UserData->name()},
                                    {"ext1", PlatformUtils->systemName()},
                                    {"ext2", buyer.region}};
    sell("pay", "(Ljava/lang/String;I)V", {request.dump(), once({})});
}

}  // namespace korvalt
