/*
 * Finds the app store of a build and checks texts that a store has signed. A sealed text is the
 * text, a separator and a digest over both store and text, so the signature depends on the store
 * too. At a login, a table tells which parameters hold the credential and the id; the first is
 * unsealed and compared with the second.
 */
#include "server/Stores.h"

#include <algorithm>

#include "server/Secrets.h"

namespace korvalt::server {

namespace {

// The parameters of each store's login: the one with the credential, and the one with the id of the account,
// if there is one.
constexpr struct {
    const char *store, *credential, *account;
} logins[] = {
    {"GOOGLE", "token", "uid"},       {"91", "sessionid", "uin"}, {"91A", "sessionId", "uin"},
    {"KY", "tokenkey", ""},           {"PP", "token", ""},        {"DK", "session", "uid"},
    {"360", "authorizationCode", ""}, {"HW", "access_token", ""}, {"TX", "access_token", "mac"},
    {"MI", "session", "uid"},         {"UC", "sid", ""},          {"WDJ", "token", "uid"},
};

// Null for a store without a row; otherwise a pointer into the static table.
const auto* loginOf(const std::string& store) {
    const auto* login = std::ranges::find(logins, store, [](const auto& login) { return login.store; });
    return login == std::end(logins) ? nullptr : login;
}

constexpr char beforeSignature = '&';

}  // namespace

std::string storeOfBuild(const std::string& build) {
    if (build.find("GOOGLE") != std::string::npos) return "GOOGLE";
    if (build == "91android") return "91A";
    // APPSTORE has no row in logins, so it is named here.
    return build == "APPSTORE" || loginOf(build) ? build : "";
}

std::string signatureOf(const std::string& store, const std::string& text) {
    return digestOf(store + beforeSignature + text);
}

std::string seal(const std::string& store, const std::string& text) {
    return text + beforeSignature + signatureOf(store, text);
}

std::optional<std::string> unseal(const std::string& store, const std::string& sealed) {
    // Cuts at the last separator, so the text may contain others. Without any, the whole counts as
    // text and the comparison below fails.
    const std::string text = sealed.substr(0, sealed.rfind(beforeSignature));
    if (text.empty() || sealed != seal(store, text)) return std::nullopt;
    return text;
}

std::optional<std::string> storeAccountOf(const HttpRequest& request) {
    const auto* login = loginOf(request["platform"]);
    if (!login) return std::nullopt;
    const auto account = unseal(login->store, request[login->credential]);
    const bool isNamed = *login->account != '\0';
    // An empty optional equals no string, so a failed unseal gives nothing here too.
    return isNamed && request[login->account] != account ? std::nullopt : account;
}

}  // namespace korvalt::server
