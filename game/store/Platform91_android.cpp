/*
 * Holds back the login screen until the kit is ready, then logs in or changes the account through
 * the kit and sells through it. The answer's "ret" tells a cancelled change from other results.
 */
#include "game/store/Platform91_android.h"

#include <nlohmann/json.hpp>

#include "base/ServerTimeData.h"
#include "net/PlatformUtils.h"

namespace korvalt {

// Waits until the kit says that it is ready.
void Platform91_android::showLogin() {
    const host::NativeCallback ready =
        whileAlive([this](const host::NativeValue&) { PlatformBase::showLogin(); });
    // Without a kit nobody would ever call ready, so the login is shown at once.
    if (!kit().call("setInitCompleteCallBack", "(I)V", {ready})) PlatformBase::showLogin();
}

bool Platform91_android::openKit(const host::NativeCallback& answered) {
    return kit().call(isSwitching() ? "switchAccount" : "login", "(I)V", {answered});
}

bool Platform91_android::hasStayed(const JsonRecord& answer) const {
    constexpr int cancelled = -12;
    return answer.number("ret") == cancelled;
}

host::Query Platform91_android::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "91A"}, {"sessionId", answer.text("sessionId")}, {"uin", answer.text("uin")}};
}

// The order number joins the buyer and the system, as in "1017_ada_2_" and the system's name. It
// holds nothing that differs between two purchases by the same buyer; the time goes in a field of
// its own.
void Platform91_android::serverCharge(const PayPackage& package) {
    const auto [uid, openid, region] = Buyer::now();
    const std::string order =
        uid + "_" + openid + "_" + std::to_string(region) + "_" + PlatformUtils->systemName();
    const nlohmann::json request = {{"pCount", 1},
                                    {"pName", package.itemName},
                                    {"pId", package.id},
                                    {"pPrice", plain(package.pay.number("Price"))},
                                    {"pOrderId", order},
                                    {"uid", uid},
                                    {"openid", openid},
                                    {"region", region},
                                    {"timeStamp", ServerTimeData->serverNowTimeMS()}};
    sell("pay", "(Ljava/lang/String;I)V", {request.dump(), once({})});
}

}  // namespace korvalt
