#include "net/PlatformLocal.h"

#include "base/Timers.h"
#include "host/Protect.h"
#include "host/Settings.h"
#include "net/LoginData.h"
#include "net/LoginServer.h"

namespace korvalt {
namespace {

constexpr double betweenTries = 3000;
// An answer may take longer than the next try; these are all that can still come.
constexpr std::size_t mostRequests = 6;

}  // namespace

std::vector<ServerCountry> PlatformLocal::getServerList() const {
    std::vector<ServerRegion> regions;
    for (int id = 1; id <= 7; ++id) regions.push_back({id, id, id, "KV_CHINA_" + std::to_string(id), id > 1});
    regions[0].openTime = host::settings().opened;
    return {{1, "KV_CHINA", "icon/nations/server_china.png", regions}};
}

void PlatformLocal::getLoginInfo(IdentityCallback known, bool retry) {
    clearLoginWindow();
    ask(known, retry);
}

void PlatformLocal::clearLoginWindow() {
    requests_.clear();
    retry_.reset();
}

void PlatformLocal::ask(const IdentityCallback& known, bool retry) {
    request(LoginData->getALocalOpendid(), known);
    if (retry) retry_ = setTimeout([this, known] { ask(known, true); }, betweenTries);
}

void PlatformLocal::request(const std::string& openid, const IdentityCallback& known) {
    const host::Query query = {openid.empty() ? host::Query::value_type{"mac", LoginData->newGuestKey()}
                                              : host::Query::value_type{"openid", openid}};
    if (requests_.size() == mostRequests) requests_.pop_front();
    requests_.push_back(LoginServer->ask(
        "index.game", query,
        [this, openid, known](const LoginAnswer& answer) { answered(openid, answer, known); }));
}

void PlatformLocal::answered(const std::string& openid, const LoginAnswer& answer,
                             const IdentityCallback& known) {
    if (answer.succeeded() && !answer.text("openid").empty()) {
        LoginData->putIdentity(answer);
        const IdentityCallback callback = known;  // a copy, since this ends the request that holds it
        clearLoginWindow();
        callback(answer);
    } else if (answer.code() == LoginAnswer::unknownIdentity && !openid.empty()) {
        // Further tries may bring the same answer, when another identity is already on its way.
        if (LoginData->getALocalOpendid() != openid) return;
        LoginData->forgetIdentity();
        request("", known);
    } else {
        host::log("no identity, code", answer.code());
    }
}

void PlatformLocal::preLogin(const std::string& openid, int region, PreLoginCallback done) {
    done(openid, region, true);
}

void PlatformLocal::bindAccount(LoginScreens::Bind bind, const std::string& openid,
                                std::function<void(const Account&)> registered) {
    Login->openRegisterWindow(bind, openid, std::move(registered));
}

void PlatformLocal::switchAccount(IdentityCallback changed) { Login->openAccountWindow(std::move(changed)); }

}  // namespace korvalt
