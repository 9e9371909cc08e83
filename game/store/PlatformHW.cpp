/*
 * Turns the HW kit's login answer into credentials, and a package with its buyer into a payment
 * request. The player is identified by a token alone; no uid goes with it.
 */
#include "game/store/PlatformHW.h"

#include <nlohmann/json.hpp>

namespace korvalt {

host::Query PlatformHW::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "HW"}, {"access_token", answer.text("token")}};
}

void PlatformHW::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    const nlohmann::json request = {{"price", plain(package.pay.number("Price"))},
                                    {"itemName", package.itemName},
                                    {"itemId", package.id},
                                    {"serverName", buyer.region},
                                    {"uid", buyer.uid},
                                    {"openid", buyer.openid}};
    // No handler is given, so nothing in this class follows from the payment's result.
    sellSoon("pay", "(Ljava/lang/String;I)V", {request.dump(), cover()});
}

}  // namespace korvalt
