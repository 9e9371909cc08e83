#include "net/PlatformLocal.h"

#include "base/Timers.h"
#include "host/Protect.h"
#include "host/Settings.h"
#include "net/LoginData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr double betweenTries = 3000;
// An answer may take longer than the next try; these are all that can still come.
constexpr std::size_t mostTries = 6;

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
    tries_.clear();
    retry_.reset();
}

void PlatformLocal::ask(const IdentityCallback& known, bool retry) {
    identities_ = LoginData->lostIdentities();
    if (const std::string last = LoginData->getALocalOpendid(); !last.empty()) identities_.push_back(last);
    answers_.clear();
    if (tries_.size() == mostTries) tries_.pop_front();
    tries_.emplace_back();
    for (const std::string& openid : identities_) request(openid, known);
    if (identities_.empty()) request("", known);
    if (retry) retry_ = setTimeout([this, known] { ask(known, true); }, betweenTries);
}

void PlatformLocal::request(const std::string& openid, const IdentityCallback& known) {
    const host::Query query = {openid.empty() ? host::Query::value_type{"mac", LoginData->newGuestKey()}
                                              : host::Query::value_type{"openid", openid}};
    tries_.back().push_back(LoginServer->ask(
        "index.game", query,
        [this, openid, known](const LoginAnswer& answer) { answered(openid, answer, known); }));
}

void PlatformLocal::answered(const std::string& openid, const LoginAnswer& answer,
                             const IdentityCallback& known) {
    const bool isKnown = answer.succeeded() && !answer.text("openid").empty(),
               isUnknown = answer.code() == LoginAnswer::unknownIdentity && !openid.empty();
    if (!isKnown && !isUnknown) return host::log("no identity, code", answer.code());
    if (answers_.emplace(openid, answer).second) choose(known);
}

void PlatformLocal::choose(const IdentityCallback& known) {
    std::vector<LoginAnswer> found;
    for (const std::string& openid : identities_) {
        const auto answer = answers_.find(openid);
        if (answer == answers_.end()) return;  // it may be he
        if (answer->second.succeeded())
            found.push_back(answer->second);
        else
            LoginData->loseIdentity(openid);
    }
    if (found.empty()) {
        const auto guest = answers_.find("");
        return guest == answers_.end() ? request("", known) : take(guest->second, known);
    }
    const LoginAnswer &first = found.front(), &last = found.back();
    if (found.size() == 1 || !LoginData->hasCity(LoginData->getALocalOpendid())) return take(first, known);
    clearLoginWindow();
    AlertMsg->showDialog("KV_LOGIN_CITY_FOUND", {.ok = [=, this] { take(first, known); },
                                                 .cancel = [=, this] { take(last, known); },
                                                 .destroys = true});
}

void PlatformLocal::take(LoginAnswer answer, IdentityCallback known) {
    clearLoginWindow();
    LoginData->putIdentity(answer);
    known(answer);
    if (!LoginData->hasCity(answer.text("openid")) && !LoginData->lostIdentities().empty())
        AlertMsg->showDialog("KV_LOGIN_CITY_MISSING");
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
