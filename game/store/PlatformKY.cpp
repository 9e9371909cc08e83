#include "game/store/PlatformKY.h"

#include <algorithm>

#include "base/ServerTimeData.h"
#include "net/ConnectServerManager.h"
#include "net/PlatformUtils.h"

namespace korvalt {

void PlatformKY::left() { ConnectServerManager->login(); }

// Players can do this during the game, too. The kit then asks the game to log out, and a new login screen
// finds out who the player is.
void PlatformKY::switchAccount(IdentityCallback) {
    if (!kit().callNamed("switchAccount")) tellMissing();
}

void PlatformKY::loginOut() { kit().call("loginOut"); }

host::Query PlatformKY::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "KY"}, {"tokenkey", answer.text("tokenkey")}};
}

void PlatformKY::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    // Makes the number unique, since the clock counts only whole seconds.
    lastOrder_ = std::max(lastOrder_ + 1, ServerTimeData->serverNowTimeMS());
    const std::string region = std::to_string(buyer.region);
    const std::string order = buyer.uid + "-" + region + "-" + std::to_string(package.id) + "-" +
                              PlatformUtils->systemName() + "-" + std::to_string(lastOrder_);
    sellNamed("pay", {{"orderId", order},
                      {"sId", region},
                      {"pName", package.itemName},
                      {"pPrice", package.pay.text("Price")}});
}

}  // namespace korvalt
