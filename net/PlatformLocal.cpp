/*
 * Finds out who the player is by asking the login server about the remembered identities, and asks
 * for a guest when it knows none of them. ask() starts a try, answered() collects the usable
 * answers by identity, and choose() waits until each identity has one before take() reports the
 * result. Asking may begin before anyone waits: choose() does nothing until getLoginInfo() has set
 * known_, and is called there again for answers that came early.
 */
#include "net/PlatformLocal.h"

#include "base/Timers.h"
#include "host/Protect.h"
#include "host/Settings.h"
#include "net/LoginData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr double betweenTries = 3000;
// An answer may take longer than the time between tries. Older tries than these have timed out.
constexpr std::size_t mostTries = 6;

}  // namespace

std::vector<ServerCountry> PlatformLocal::getServerList() const {
    std::vector<ServerRegion> regions;
    // The last value sets newSrv, which is true for 2 to 7 and false for 1.
    for (int id = 1; id <= 7; ++id) regions.push_back({id, id, id, "KV_CHINA_" + std::to_string(id), id > 1});
    regions[0].openTime = host::settings().opened;
    return {{1, "KV_CHINA", "icon/nations/server_china.png", regions}};
}

void PlatformLocal::expectLogin() {
    if (tries_.empty()) ask();
}

void PlatformLocal::getLoginInfo(IdentityCallback known, bool retries) {
    known_ = std::move(known);
    if (retries) retry();
    expectLogin();
    choose();
}

void PlatformLocal::clearLoginWindow() {
    known_ = nullptr;
    tries_.clear();
    retry_.reset();
}

void PlatformLocal::retry() {
    // Arms the next timer before asking, so tries go on every 3 seconds until retry_ is reset.
    retry_ = setTimeout(
        [this] {
            retry();
            ask();
        },
        betweenTries);
}

void PlatformLocal::ask() {
    identities_ = LoginData->lostIdentities();
    // The last identity goes to the end, and choose() relies on this order when it offers the
    // first and the last one found.
    if (const std::string last = LoginData->lastOpenid(); !last.empty()) identities_.push_back(last);
    answers_.clear();
    // With tries at 0, 3, 6, 9, 12 and 15 seconds, the one at 18 drops the first. The others stay
    // subscribed, so their late answers still count for the new round.
    if (tries_.size() == mostTries) tries_.pop_front();
    tries_.emplace_back();
    for (const std::string& openid : identities_) request(openid);
    if (identities_.empty()) request("");
}

void PlatformLocal::request(const std::string& openid) {
    const host::Query query = {openid.empty() ? host::Query::value_type{"mac", LoginData->newGuestKey()}
                                              : host::Query::value_type{"openid", openid}};
    // Needs a try in tries_ to hold the subscription.
    tries_.back().push_back(LoginServer->ask(
        "index.game", query, [this, openid](const LoginAnswer& answer) { answered(openid, answer); }));
}

void PlatformLocal::answered(const std::string& openid, const LoginAnswer& answer) {
    const bool isKnown = answer.succeeded() && !answer.text("openid").empty(),
               isUnknown = answer.code() == LoginAnswer::unknownIdentity && !openid.empty();
    if (isKnown || isUnknown) {
        // Only the first answer for an identity counts; a repeated one from another try doesn't
        // choose again.
        if (answers_.emplace(openid, answer).second) choose();
        return;
    }
    host::log("no identity, code", answer.code());
    if (!known_) tries_.clear();  // the next expectLogin() asks again
}

void PlatformLocal::choose() {
    if (!known_) return;
    std::vector<LoginAnswer> found;
    for (const std::string& openid : identities_) {
        const auto answer = answers_.find(openid);
        if (answer == answers_.end()) return;  // this may be the player's identity
        // When the answer names another identity, the login server doesn't know this one either.
        if (answer->second.succeeded() && answer->second.text("openid") == openid)
            found.push_back(answer->second);
        else
            LoginData->loseIdentity(openid);
    }
    if (found.empty()) {
        const auto guest = answers_.find("");
        if (guest != answers_.end()) return take(guest->second);
        // All identities turned out unknown, so a guest is needed after all. Its answer arrives
        // under "" and leads back here.
        if (!identities_.empty()) request("");
        return;
    }
    const LoginAnswer &first = found.front(), &last = found.back();
    if (found.size() == 1 || !LoginData->hasCity(LoginData->lastOpenid())) return take(first);
    // Stops the tries, so that no later answer decides while the player is being asked. The
    // dialog's functions hold copies of both answers, since found ends with this call.
    retry_.reset();
    tries_.clear();
    AlertMsg->showDialog(
        "KV_LOGIN_CITY_FOUND",
        {.ok = [=, this] { take(first); }, .cancel = [=, this] { take(last); }, .destroys = true});
}

void PlatformLocal::take(const LoginAnswer& answer) {
    const LoginAnswer identity = answer;  // a copy, since it may be one of answers_
    // Copied too, because clearLoginWindow() empties known_.
    const IdentityCallback known = known_;
    clearLoginWindow();
    LoginData->putIdentity(identity);
    if (known) known(identity);
    if (!LoginData->hasCity(identity.text("openid")) && !LoginData->lostIdentities().empty())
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
