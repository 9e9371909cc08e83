/*
 * Keeps what the device knows of its logins in LocalStore: the login server's last answer, the
 * openids of lost identities, a guest key, and for each openid an account, a bind mark and a
 * region. Nothing is cached here, so each read parses the stored text anew. An openid joins the
 * lost list through loseIdentity and leaves it when putIdentity stores it again or newer ones push
 * it out.
 */
#include "net/LoginData.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <random>

#include "base/LocalStore.h"
#include "host/Clock.h"
#include "host/Crypto.h"
#include "net/LoginServer.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

using nlohmann::json;

constexpr const char *identityKey = "brannoc_user", *guestKey = "brannoc_guest", *lost = "brannoc_lost";
constexpr std::size_t mostLost = 3;

}  // namespace

LoginAnswer AccountStore::identity() const { return LoginAnswer(LocalStore->getString(identityKey)); }

std::string AccountStore::lastOpenid() const {
    const LoginAnswer last = identity();
    return last.succeeded() ? last.text("openid") : "";
}

// A new identity uses up the guest key, so a later guest login starts with a fresh one. It also
// stops counting as lost.
void AccountStore::putIdentity(const LoginAnswer& answer) {
    const std::string openid = answer.text("openid");
    LocalStore->put(identityKey, answer.json());
    forgetGuestKey();
    std::vector<std::string> others = lostIdentities();
    std::erase(others, openid);
    putLost(others);
    setLocalBind(openid, answer.number("bind") == 1);
    keepIdentity();
}

// Writes the stored text once more to learn whether it holds; on failure the box's ok button tries
// again, as often as needed.
void AccountStore::keepIdentity() {
    if (LocalStore->put(identityKey, LocalStore->getString(identityKey))) return;
    AlertMsg->showDialog("KV_LOGIN_NOT_KEPT", {.ok = [this] { keepIdentity(); }});
}

void AccountStore::forgetIdentity() {
    LocalStore->put(identityKey, "");
    forgetGuestKey();
}

// Only an openid with a city is worth remembering, and a repeated one keeps its place. The list
// runs from oldest to newest: with a, b, c stored, losing d leaves b, c, d. The identity is
// forgotten last, since hasCity reads it.
void AccountStore::loseIdentity(const std::string& openid) {
    std::vector<std::string> openids = lostIdentities();
    if (hasCity(openid) && std::ranges::count(openids, openid) == 0) openids.push_back(openid);
    if (openids.size() > mostLost) openids.erase(openids.begin());
    putLost(openids);
    if (lastOpenid() == openid) forgetIdentity();
}

std::vector<std::string> AccountStore::lostIdentities() const {
    std::vector<std::string> openids;
    const json list = json::parse(LocalStore->getString(lost), nullptr, false);
    // A missing or broken list gives no openids, as whatever isn't a text is passed over.
    for (const json& openid : list)
        if (openid.is_string()) openids.push_back(openid);
    return openids;
}

void AccountStore::putLost(const std::vector<std::string>& openids) {
    LocalStore->put(lost, openids.empty() ? "" : json(openids).dump());
}

// Either sign is enough: a region stored on this device, or a nonzero "latest" in the current
// identity's answer.
bool AccountStore::hasCity(const std::string& openid) const {
    const LoginAnswer current = identity();
    return getRegion(openid) != 0 || (current.text("openid") == openid && current.number("latest") != 0);
}

// The key stays the same until forgetGuestKey, so a repeated attempt uses the same one. It is the
// time followed by a random number up to it: 1000 and 42 would give "100042".
std::string AccountStore::newGuestKey() {
    std::string key = LocalStore->getString(guestKey);
    if (key.empty()) {
        const std::int64_t now = host::getTime();
        std::random_device random;
        key =
            std::to_string(now) + std::to_string(std::uniform_int_distribution(std::int64_t{0}, now)(random));
        LocalStore->put(guestKey, key);
    }
    return key;
}

void AccountStore::forgetGuestKey() { LocalStore->put(guestKey, ""); }

void AccountStore::putAccount(const Account& account) {
    if (account.openid.empty()) return;
    LocalStore->put(account.openid + "Account",
                    toJson({{"act", account.act}, {"pwd", host::seal(account.pwd)}}));
}

std::optional<Account> AccountStore::getAccount(const std::string& openid) const {
    const JsonRecord record(LocalStore->getString(openid + "Account"));
    if (openid.empty() || !record.has("act")) return std::nullopt;
    // A password that can't be unsealed comes back empty, but the account name is still returned.
    return Account{openid, record.text("act"), host::unseal(record.text("pwd")).value_or("")};
}

void AccountStore::setLocalBind(const std::string& openid, bool bound) {
    if (!openid.empty()) LocalStore->put("bind" + openid, bound ? "1" : "0");
}

bool AccountStore::accountIsBound(const std::string& openid) const {
    return !openid.empty() && LocalStore->getString("bind" + openid) == "1";
}

void AccountStore::putRegion(const std::string& openid, int region) {
    if (!openid.empty()) LocalStore->put(openid + "region", std::to_string(region));
}

// 0 means that no region is known, which hasCity relies on; atoi also gives 0 for a missing entry.
int AccountStore::getRegion(const std::string& openid) const {
    return openid.empty() ? 0 : std::atoi(LocalStore->getString(openid + "region").c_str());
}

}  // namespace korvalt
