/*
 * Takes the orders and payments that arrive under the name of a build, a slash and a page. An
 * order is kept in the world's payments under a random id. A payment that names this id later gets
 * its package and buyer from there, whatever the report says. Both are checked first, then admit_
 * brings the player in, and only then does world_.attempt() change anything.
 */
#include "server/Sales.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "server/Lists.h"
#include "server/Secrets.h"
#include "server/Stores.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Purchases.h"

namespace korvalt::server {

namespace {

using nlohmann::json;

enum Code { Done = 0, WrongQuery = 10, StoreLoginOver = 1018 };

HttpAnswer say(const json& answer) { return {answer.dump(-1, ' ', false, json::error_handler_t::replace)}; }

// How many unpaid orders are kept for a player. Stores have forgotten older ones too.
constexpr int mostUnpaid = 20;

// Runs right after an order is added at the end, so the first one found is the player's oldest:
// his 21st order pushes out his first.
void forgetOldest(Payments& payments, const std::string& uid) {
    auto& orders = *payments.mutable_order();
    if (std::ranges::count(orders, uid, &Payments::Order::uid) > mostUnpaid)
        orders.erase(std::ranges::find(orders, uid, &Payments::Order::uid));
}

// Reads a value that some stores write as a number and others as a text.
std::string textOf(const json& record, const char* name) {
    // Data that couldn't be parsed is no object and gives an empty text, just like a missing name.
    const auto found = record.is_object() ? record.find(name) : record.end();
    if (found == record.end()) return "";
    return found->is_string() ? found->get<std::string>() : found->dump();
}

// One of the packages has another number in the App Store.
int packageOf(const std::string& store, const std::string& product) {
    const int package = std::atoi(product.c_str());
    return store == "APPSTORE" && package == 40005 ? 40002 : package;
}

// Most stores take the price from the client, which could name a lower one. The others set it themselves and
// don't report it.
bool isPrice(const std::string& paid, int package) {
    return paid.empty() || std::atof(paid.c_str()) == tables().get("Pay", package).number("Price");
}

}  // namespace

std::optional<HttpAnswer> Sales::answer(const HttpRequest& request) {
    const std::size_t folder = request.path.find('/');
    const std::string store = storeOfBuild(request.path.substr(0, folder));
    if (folder == std::string::npos || store.empty()) return std::nullopt;
    const std::string page = request.path.substr(folder + 1);
    if (page == "payOrder.game" && (store == "PP" || store == "TX")) return order(store, request);
    if (page == "payCallback.game") return receive(store, request);
    return std::nullopt;
}

HttpAnswer Sales::order(const std::string& store, const HttpRequest& request) {
    const std::string &uid = request["uid"], id = newSecret();
    const int package = std::atoi(request["itemId"].c_str());
    // unseal() may return nothing, which equals no text, so a key that can't be opened is refused
    // here too.
    if (store == "TX" && unseal(store, request["openkey"]) != request["mac"])
        return say({{"ret", StoreLoginOver}});
    if (!isForSale(package) || !admit_(uid)) return say({{"ret", WrongQuery}});
    const auto refusal = world_.attempt([&] {
        Payments& payments = world_.changePayments();
        Payments::Order& order = *payments.add_order();
        order.set_id(id);
        order.set_uid(uid);
        order.set_package(package);
        forgetOldest(payments, uid);
    });
    if (refusal) return say({{"ret", static_cast<int>(*refusal)}});
    if (store == "PP") return say({{"ret", Done}, {"billno", id}});
    const std::string price = tables().get("Pay", package).text("Price");
    return say({{"ret", Done}, {"url_params", "order=" + id + "&price=" + price}});
}

HttpAnswer Sales::receive(const std::string& store, const HttpRequest& request) {
    const bool isReceipt = store == "APPSTORE";
    const std::string data =
        isReceipt ? unseal(store, request["receipt"]).value_or("") : request["purchaseData"];
    const bool isGenuine = isReceipt || request["signature"] == signatureOf(store, data);
    // Parsing doesn't throw here. Bad data, or a receipt that couldn't be unsealed and became "",
    // gives an empty orderId and is refused below.
    const json purchase = json::parse(data, nullptr, false);
    const std::string id = textOf(purchase, "orderId"), product = textOf(purchase, "productId");
    const auto say = [&](const char* message) { return server::say({{"msg", message}, {"id", id}}); };

    if (id.empty() || !isGenuine) return say("ERROR_INVALID");
    // The store is part of the digest because two stores may use the same id.
    const std::string digest = digestOf(store + " " + id);
    if (std::ranges::count(world_.payments().paid(), digest) > 0) return say("ERROR_REPEAT");

    int package = packageOf(store, product);
    std::string buyer = isReceipt ? request["uid"] : textOf(purchase, "roleId");
    for (const Payments::Order& order : world_.payments().order())
        if (order.id() == id) package = order.package(), buyer = order.uid();
    // This compares with the product as the receipt names it, before packageOf() maps it: "40005"
    // must match "40005", though the package is 40002.
    const bool isNamed = !isReceipt || request["itemid"] == product;
    // The order matters: a price is looked up only for a package that is for sale, and admit_
    // comes last, so that a report which fails another check brings nobody into the world. find()
    // below relies on admit_.
    if (!isNamed || !isForSale(package) || !isPrice(textOf(purchase, "price"), package) || !admit_(buyer))
        return say("ERROR_INVALID");

    // The mark as paid and the package belong in one attempt, since a mark alone would turn the
    // next report into ERROR_REPEAT.
    const auto refusal = world_.attempt([&] {
        Payments& payments = world_.changePayments();
        payments.add_paid(digest);
        removeIf(payments.mutable_order(), [&](const Payments::Order& order) { return order.id() == id; });
        givePackage(*world_.find(buyer), package);
    });
    return say(refusal ? "ERROR_SAVE" : "SUCCESS");  // after an error the payment is reported again
}

}  // namespace korvalt::server
