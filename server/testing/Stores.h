#pragma once

#include <nlohmann/json.hpp>
#include <string>

#include "host/Http.h"
#include "server/Stores.h"

// For tests that play an app store towards the local server. Stores go by the id of their build, such as
// "GOOGLE_TOLVANER" and "91android".
namespace korvalt::server {

// What the store's kit hands out for an account there, whether it calls that a token, a session or a code.
// Addresses must hold it encoded.
inline std::string storeToken(const std::string& build, const std::string& account) {
    return seal(storeOfBuild(build), account);
}

// What a store notes of a purchase.
struct StorePurchase {
    std::string order;    // the store's number for it, or the login server's if that made the order
    std::string package;  // these two aren't needed where the login server made the order
    std::string uid;      // of who buys
    std::string price;    // as the game named it to the kit, in whole units; "" where the store has its own
};

// As GOOGLE's "purchaseData".
inline std::string purchaseData(const StorePurchase& purchase) {
    nlohmann::json data = {{"orderId", purchase.order}};
    if (!purchase.package.empty()) data["productId"] = purchase.package;
    if (!purchase.uid.empty()) data["roleId"] = purchase.uid;
    if (!purchase.price.empty()) data["price"] = purchase.price;
    return data.dump();
}
// The "signature" to it.
inline std::string purchaseSignature(const std::string& build, const std::string& data) {
    return signatureOf(storeOfBuild(build), data);
}

// APPSTORE's "receipt", which doesn't know who has paid.
inline std::string storeReceipt(const std::string& product, const std::string& transaction) {
    return seal("APPSTORE", purchaseData({transaction, product}));
}

// How all other stores report a payment themselves:
//     client.ask(reportPath(build), reportOf(build, purchase))["msg"]
inline std::string reportPath(const std::string& build) { return storeOfBuild(build) + "/payCallback.game"; }
inline host::Query reportOf(const std::string& build, const StorePurchase& purchase) {
    const std::string data = purchaseData(purchase);
    return {{"purchaseData", data}, {"signature", purchaseSignature(build, data)}};
}

}  // namespace korvalt::server
