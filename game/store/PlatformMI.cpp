/*
 * Passes the MI kit's login on as credentials, changes accounts through the kit's logout and sends
 * payment requests that also describe the player's state in the game.
 */
#include "game/store/PlatformMI.h"

#include <nlohmann/json.hpp>

#include "state/UserData.h"
#include "state/VipData.h"

namespace korvalt {

host::Query PlatformMI::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "MI"}, {"uid", answer.text("openid")}, {"session", answer.text("access_token")}};
}

std::string PlatformMI::nameOf(const LoginAnswer& answer) const {
    const std::string name = KitPlatform::nameOf(answer);
    // Callers get a name to show even if the answer has none.
    return name.empty() ? "user" : name;
}

void PlatformMI::switchAccount(IdentityCallback changed) {
    if (!isLoggedIn()) return;
    ask(Asked::OtherAccount, std::move(changed));
    // Logs in only once the kit has reported back from the logout, so the two don't overlap.
    kit().call("loginOut", "(I)V", {once([this](const host::NativeValue&) { logIn(); })});
}

void PlatformMI::loginOut() {
    // Stands where switchAccount() passes its callback, so no login follows this logout.
    constexpr int nobodyWaits = 0;
    kit().call("loginOut", "(I)V", {nobodyWaits});
}

void PlatformMI::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    const nlohmann::json request = {{"mibi", plain(package.pay.number("Price"))},
                                    {"itemId", package.id},
                                    {"userBalance", UserData->gems()},
                                    {"gameVIP", VipData->level() + 1},  // the game server counts from 1
                                    {"userLevel", UserData->level()},
                                    {"partyName", UserData->title()},
                                    {"roleName", UserData->name()},
                                    {"roleId", buyer.uid},
                                    {"serverName", buyer.region}};
    // The handler is empty: nothing is done here with the kit's result.
    sell("pay", "(Ljava/lang/String;I)V", {request.dump(), once({})});
}

}  // namespace korvalt
