/*
 * Connects login, regions and purchases to a store's kit. A login answer is turned into
 * credentials, a player name and a region. A charge first asks for an order, using the store
 * tokens of the current login, and then hands the order's parameters to the kit through pay().
 * Either step may report that the store login is over, and after the kit's report the player is
 * logged out and the game's login starts again.
 */
#include "game/store/PlatformQQ.h"

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "host/Log.h"
#include "net/ConnectServerManager.h"
#include "net/IODefines.h"
#include "net/PlatformUtils.h"

namespace korvalt {
namespace {

constexpr int firstRegion = 2, newestRegion = 3;
constexpr int loginIsOver = 1018;  // at the store

// Region 1 becomes 2, while other numbers stay as they are: 3 gives 3.
int regionFor(int region) { return region == 1 ? firstRegion : region; }

}  // namespace

std::vector<ServerCountry> PlatformQQ::getServerList() const {
    return {{1,
             "KV_CHINA",
             "icon/nations/server_china.png",
             {{firstRegion, 1, 1, "KV_ANDROID_QQ_2", true},
              {newestRegion, 2, 2, "KV_ANDROID_QQ_3", true, true}}}};
}

// The store's openid travels under the key mac here, and serverCharge() sends it under the same
// key.
host::Query PlatformQQ::credentialsOf(const JsonRecord& answer) const {
    return {
        {"platform", "TX"}, {"mac", answer.text("openid")}, {"access_token", answer.text("access_token")}};
}

std::string PlatformQQ::nameOf(const LoginAnswer& answer) const {
    const std::string name = KitPlatform::nameOf(answer);
    // A player without a name still gets a text to be greeted with.
    return name.empty() ? "qzuser" : name;
}

void PlatformQQ::identified(const LoginAnswer&) {
    // The id arrives later through the callback, so IODefines->mid keeps its former value until
    // the kit has answered.
    const host::NativeCallback known = [](const host::NativeValue& id) { IODefines->mid = id.text(); };
    kit().call("getMid", "(I)V", {known});
}

// With this store, players always return to the region where they played last, even if they choose another
// one.
int PlatformQQ::regionOf(const LoginAnswer& answer, int) const {
    // A latest of 1 gives region 2 and a latest of 3 gives 3. With 0 or less there is no region to
    // return to, and the result is 3. The region that the player chose is left out of it.
    const int latest = answer.number("latest");
    return latest > 0 ? regionFor(latest) : newestRegion;
}

void PlatformQQ::preLogin(const std::string& openid, int region, PreLoginCallback done) {
    // The region is translated here as well, so a choice of 1 is sent as 2.
    KitPlatform::preLogin(openid, regionFor(region), std::move(done));
}

void PlatformQQ::openUrl(const std::string& address) {
    if (!kit().call("openUrl", "(Ljava/lang/String;)V", {address})) tellMissing();
}

void PlatformQQ::serverCharge(const PayPackage& package) {
    // Taken once, so that the whole query describes the same buyer.
    const Buyer buyer = Buyer::now();
    // The goods text needs one total: an ItemNum0 of 60 and an ItemNum1 of 6 make it end in "*66".
    const int gems = package.pay.integer("ItemNum0") + package.pay.integer("ItemNum1");
    const host::Query query = {{"openid", buyer.openid},
                               {"mac", login().text("openid")},
                               {"openkey", login().text("access_token")},
                               {"pay_token", login().text("pay_token")},
                               {"itemId", std::to_string(package.id)},
                               {"itemCount", "1"},
                               {"price", plain(package.pay.number("Price")).dump()},
                               {"goodsmeta", package.itemName + "*" + std::to_string(gems)},
                               {"goodsurl", package.itemIcon},
                               {"pf", login().text("pf")},
                               {"pfkey", login().text("pfkey")},
                               {"zoneid", "1"},
                               {"device", PlatformUtils->systemName()},
                               {"region", std::to_string(buyer.region)},
                               {"uid", buyer.uid}};
    order(query, [this](const LoginAnswer& answer) {
        const int code = answer.code();
        // Code 1018 goes on to pay() like 0 does. With another code there is no order to pay, so
        // the purchase ends here.
        if (code != 0 && code != loginIsOver) return tellMissing();
        pay(code, answer.text("url_params"));
    });
}

// This also goes to the kit when the login has ended, since the kit itself tells the player to log in again.
void PlatformQQ::pay(int code, const std::string& order) {
    const auto paid = [this](const host::NativeValue& answer) {
        // atoi gives 0 for a text that isn't a number, so such an answer ends here like each code
        // other than 1018.
        if (std::atoi(answer.text().c_str()) != loginIsOver) return;
        // The kit is told to end its old session before the game's login starts again.
        loginOut();
        ConnectServerManager->login();
    };
    // The arguments must follow the signature: the code is the first I, the order the String and
    // the callback the last I.
    sell("pay", "(ILjava/lang/String;I)V", {code, order, once(paid)});
}

}  // namespace korvalt
