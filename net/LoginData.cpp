#include "net/LoginData.h"

#include <cstdlib>
#include <random>

#include "base/LocalStore.h"
#include "host/Clock.h"
#include "host/Crypto.h"
#include "net/LoginServer.h"

namespace korvalt {
namespace {

constexpr const char* identity = "brannoc_user";
constexpr const char* guestKey = "brannoc_guest";

}  // namespace

std::string AccountStore::getALocalOpendid() const {
    return JsonRecord(LocalStore->getString(identity)).text("openid");
}

void AccountStore::putIdentity(const LoginAnswer& answer) {
    LocalStore->put(identity, answer.json());
    LocalStore->put(guestKey, "");
    setLocalBind(answer.text("openid"), answer.number("bind") == 1);
}

void AccountStore::forgetIdentity() {
    LocalStore->put(identity, "");
    LocalStore->put(guestKey, "");
}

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

void AccountStore::putAccount(const Account& account) {
    if (account.openid.empty()) return;
    LocalStore->put(account.openid + "Account",
                    toJson({{"act", account.act}, {"pwd", host::seal(account.pwd)}}));
}

std::optional<Account> AccountStore::getAccount(const std::string& openid) const {
    const JsonRecord record(LocalStore->getString(openid + "Account"));
    if (openid.empty() || !record.has("act")) return std::nullopt;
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

int AccountStore::getRegion(const std::string& openid) const {
    return openid.empty() ? 0 : std::atoi(LocalStore->getString(openid + "region").c_str());
}

}  // namespace korvalt
