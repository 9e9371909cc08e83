/*
 * Connects a store whose kit opens a login page and answers in plain text. openKit() turns that
 * text into a record with ret, id, token and name, from which the credentials and the player's
 * name are read. Closing the page is reported through a game function that execute() registers, so
 * execute() has to run before a login page can close.
 */
#include "game/store/PlatformWDJ.h"

#include "base/Language.h"
#include "base/Strings.h"
#include "state/ChargeData.h"

namespace korvalt {
namespace {

constexpr const char* pageClosedFunction = "__SDKWDJ_ClosePage";

}  // namespace

void PlatformWDJ::execute() {
    host::setGameFunction(pageClosedFunction, whileAlive([this](const host::NativeValue&) { pageClosed(); }));
}

// The kit answers with "id+token+name" instead of a record.
bool PlatformWDJ::openKit(const host::NativeCallback& answered) {
    const host::NativeCallback take = [answered](const host::NativeValue& login) {
        std::vector<std::string> pieces = split(login.text(), "+");
        // The three pieces are read by index below, so a shorter answer is filled up: "7" gives
        // the id 7 with an empty token and name.
        pieces.resize(3);
        // The text has no code of its own, so an empty one is reported as a failure with -1 and
        // any other as 0.
        const int code = login.text().empty() ? -1 : 0;
        answered(
            host::NativeFields{{"ret", code}, {"id", pieces[0]}, {"token", pieces[1]}, {"name", pieces[2]}});
    };
    // Captures no adapter. The report goes by name to the function from execute(), whose handler
    // is wrapped in whileAlive().
    const host::NativeCallback closed = [](const host::NativeValue& value) {
        host::callGame(pageClosedFunction, value);
    };
    // Asking who the player is uses the plain login; other purposes, such as binding an account,
    // use relogin.
    return kit().call(asked() == Asked::Identity ? "login" : "relogin", "(II)V", {take, closed});
}

host::Query PlatformWDJ::credentialsOf(const JsonRecord& answer) const {
    const std::string id = answer.text("id");
    // The mac is made from the store's id, so id 7 gives "WDJ_7".
    return {{"uid", id}, {"token", answer.text("token")}, {"platform", "WDJ"}, {"mac", "WDJ_" + id}};
}

void PlatformWDJ::bindAccount(LoginScreens::Bind, const std::string&,
                              std::function<void(const Account&)> registered) {
    // The purpose is set before logIn(), because openKit() reads it through asked() to choose the
    // kit's method.
    ask(Asked::Binding, [this, registered = std::move(registered)](const LoginAnswer& answer) {
        // After a failed answer registered isn't called, so the caller must not count on hearing
        // back.
        if (answer.succeeded()) registered({answer.text("openid"), nameOf(answer), ""});
    });
    logIn();
}

void PlatformWDJ::serverCharge(const PayPackage& package) {
    const Buyer buyer = Buyer::now();
    // Player 1017 in region 2 with package 10001 gives "1017_2_10001".
    const std::string order =
        buyer.uid + "_" + std::to_string(buyer.region) + "_" + std::to_string(package.id);
    const std::string item = phrase("KV_GemDescAndIcon_" + getChargeType(package.pay) + ".desc");
    sell("pay", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;II)V",
         {order, "korvalt", item, package.pay.number("Price"), once({})});
}

}  // namespace korvalt
