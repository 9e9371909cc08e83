/*
 * Sells packages through the store's kit and reports each paid receipt to the login server. A
 * receipt is written to the local store, sealed and under the buyer's uid, before it is reported.
 * A final answer removes it again; until then execute() reports it anew at entryGameOk, so a lost
 * answer or a closed game only delays it.
 */
#include "game/store/PlatformApp.h"

#include <nlohmann/json.hpp>

#include "base/Config.h"
#include "base/LocalStore.h"
#include "host/Crypto.h"
#include "net/Events.h"
#include "net/LoginServer.h"
#include "net/PlatformUtils.h"

namespace korvalt {
namespace {

using nlohmann::json;

std::string keyOf(const std::string& uid) { return uid + "receipts"; }

// A player's purchases that aren't settled yet, by their receipts.
json purchasesOf(const std::string& uid) {
    const auto kept = host::unseal(LocalStore->getString(keyOf(uid)));
    // Text that can't be parsed gives a discarded value instead of an exception, and whatever
    // isn't an object counts as no purchases.
    json purchases = json::parse(kept.value_or(""), nullptr, false);
    return purchases.is_object() ? purchases : json::object();
}

void keep(const std::string& uid, const json& purchases) {
    LocalStore->put(keyOf(uid), purchases.empty() ? "" : host::seal(purchases.dump()));
}

// The store has another number for this package. The login server knows both.
int productOf(int package) { return package == 40002 ? 40005 : package; }

}  // namespace

void PlatformApp::execute() {
    watch(entryGameOk, [this] {
        const std::string uid = Config->uid();
        const json purchases = purchasesOf(uid);
        for (const auto& [receipt, purchase] : purchases.items()) report(uid, receipt, purchase);
    });
}

void PlatformApp::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    const std::string price = package.pay.text("Price");
    const auto paid = cover([this, buyer, price](const host::NativeValue& result) {
        if (!result.field("result").flag()) return;
        const std::string receipt = result.field("receipt").text();
        json purchases = purchasesOf(buyer.uid);
        purchases[receipt] = {{"openid", buyer.openid},
                              {"itemid", result.field("pId").text()},
                              {"device", PlatformUtils->systemName()},
                              {"region", std::to_string(buyer.region)},
                              {"uid", buyer.uid},
                              {"price", price}};
        // Has to come before report(): if the game ends before the login server has answered, the
        // receipt is there for the next entry.
        keep(buyer.uid, purchases);
        report(buyer.uid, receipt, purchases[receipt]);
    });
    sellNamed("pay", {{"pId", std::to_string(productOf(package.id))}, {"pBuyCall", paid}});
}

void PlatformApp::report(const std::string& uid, const std::string& receipt, const json& purchase) const {
    host::Query query = {{"receipt", receipt}};
    // Every value has to be a string, because get<std::string>() throws on other types. That's why
    // the region is kept as text.
    for (const auto& [name, value] : purchase.items()) query.emplace_back(name, value.get<std::string>());
    const auto settle = [uid, receipt](const LoginAnswer& answer) {
        if (!isFinal(answer)) return;
        // Reads the purchases afresh, since others may have been added or settled while the answer
        // was under way.
        json purchases = purchasesOf(uid);
        purchases.erase(receipt);
        keep(uid, purchases);
    };
    LoginServer->ask("APPSTORE/payCallback.game", query, whileAlive(settle)).keepForever();
}

}  // namespace korvalt
