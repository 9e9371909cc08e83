/*
 * Passes login, logout, player data and purchases on to a store's kit. The kit's login answer
 * supplies the sid for the login server, and a purchase goes straight to the kit under an order
 * name that is put together here.
 */
#include "game/store/PlatformUC.h"

#include "host/Log.h"
#include "net/PlatformUtils.h"

namespace korvalt {

bool PlatformUC::openKit(const host::NativeCallback& answered) {
    return kit().call("ucSdkLogin", "(I)V", {answered});
}

host::Query PlatformUC::credentialsOf(const JsonRecord& answer) const {
    return {{"platform", "UC"}, {"sid", answer.text("sid")}};
}

void PlatformUC::loginOut() {
    const host::NativeCallback left = [](const host::NativeValue& answer) {
        // The answer is just logged, so the game doesn't wait for the store to confirm the logout.
        host::log("logout at the store, code", recordOf(answer).number("ret"));
    };
    kit().call("ucSdkLogout", "(I)V", {left});
}

void PlatformUC::extendData() {
    kit().call("ucSdkSubmitExtendData", "(Ljava/lang/String;)V", {lordRecord()});
}

void PlatformUC::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    // Player 1017 in region 2 who buys package 10001 gets "1017_2_10001_" followed by the system
    // name. The same purchase made twice gives the same text.
    const std::string order = buyer.uid + "_" + std::to_string(buyer.region) + "_" +
                              std::to_string(package.id) + "_" + PlatformUtils->systemName();
    sell("ucSdkPay", "(Ljava/lang/String;Ljava/lang/String;II)V",
         {order, "", package.pay.number("Price"), cover()});
}

}  // namespace korvalt
