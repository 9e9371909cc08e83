/*
 * Answers the login requests of the client from identities that are held in memory and saved as
 * one JSON file. answer() hands a request to the handler for its path. A handler that creates or
 * binds something sets hasNew_, and answer() then saves before the client hears of it, or takes
 * the change back. A login gives the client a new secret, of which only the digest is kept for
 * mayEnter() to compare. The functions that take a uid or a name search through all identities.
 */
#include "server/Accounts.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "base/Strings.h"
#include "host/Crypto.h"
#include "host/Files.h"
#include "server/Secrets.h"
#include "server/Stores.h"

namespace korvalt::server {

namespace {

using nlohmann::json;

// nameOf() and storeOf() return references, so their empty answer has to outlive the call.
const std::string none;

// The values of "ret" in an answer. The client has a text for each.
enum Code {
    // 14 and 15 change places between the two ways to bind: for bind() 14 means that the account
    // belongs to somebody else, for bindToStore() that this identity has a store account already.
    Done = 0,
    WrongQuery = 10,
    UnknownIdentity = 11,
    AccountTaken = 14,
    AlreadyBound = 15,
    AlreadyBoundToStore = 14,
    StoreAccountTaken = 15,
    NotOfStore = 20,
    NoRole = 101,
    RegionClosed = 103,
    NameTaken = 204,
    NameForbidden = 15001,
};

// Without `replace`, dump() would throw on invalid UTF-8.
HttpAnswer say(json answer) { return {answer.dump(-1, ' ', false, json::error_handler_t::replace)}; }
// Also used with Done, for a success that has nothing more to tell.
HttpAnswer refuse(Code code) { return say({{"ret", code}}); }

// 17 digits, of which 16 are random. A counter could give a uid twice, since the files of players may outlive
// the accounts.
std::string newUid() {
    // The 1 in front keeps the uid from starting with a 0. Each random byte gives one digit, so
    // 137 becomes '7'.
    std::string uid = "1";
    for (const unsigned char byte : host::randomBytes(16)) uid += static_cast<char>('0' + byte % 10);
    return uid;
}

// Details that the client's adapters of some stores get only from this answer.
json detailsOf(const std::string& store, const std::string& id) {
    // identify() merges these into its answer, where they would replace entries of the same name.
    // The empty object for other stores changes nothing.
    if (store == "KY") return {{"username", id}};
    if (store == "UC") return {{"mac", "UC_" + id}};
    if (store == "360") return {{"mac", "360_" + id}, {"name", id}, {"access_token", seal(store, id)}};
    return json::object();
}

// Comparing with the trimmed name refuses spaces at either end. Accounts need no more than this,
// while the names of roles must be short too.
bool isName(const std::string& name) { return !name.empty() && trim(name) == name && isShowable(name); }

}  // namespace

bool isRoleName(const std::string& name) { return isName(name) && isShortName(name); }

Accounts::Accounts(std::string file, int regions, IsTaken isTakenByOthers)
    : file_(std::move(file)), regions_(regions), isTakenByOthers_(std::move(isTakenByOthers)) {
    read();
}

std::optional<HttpAnswer> Accounts::answer(const HttpRequest& request, int port) {
    // Copies from before the request, since the handlers change the maps directly.
    const auto identities = identities_;
    const auto guests = guests_;
    auto answer = find(request, port);
    // The flag is cleared whether or not saving succeeds, so the next request starts without it.
    // When nothing is new, write() isn't called here.
    if (!std::exchange(hasNew_, false) || write()) return answer;
    identities_ = identities;  // what couldn't be saved must not reach the client
    guests_ = guests;
    return HttpAnswer{.status = 500};
}

std::optional<HttpAnswer> Accounts::find(const HttpRequest& request, int port) {
    if (request.path == "index.game") return identify(request);
    if (request.path == "login.game") return enter(request, port);
    if (request.path == "bind.game") return bind(request);
    if (request.path == "GOOGLE/bind.game") return bindToStore(request);
    return std::nullopt;
}

// The first proof of identity that is present decides: a store account, then an account with its
// password, then the device. With none of them, the openid in the request is taken as it is and
// looked up below.
HttpAnswer Accounts::identify(const HttpRequest& request) {
    const std::string& store = request["platform"];
    std::string openid = request["openid"];
    json details = json::object();
    // A GOOGLE request without a uid isn't a store login, and goes on to the account or the
    // device.
    if (!store.empty() && (store != "GOOGLE" || request.query.contains("uid"))) {
        const auto id = storeAccountOf(request);
        if (!id) return refuse(NotOfStore);
        // The store's name in front keeps equal ids of two stores apart, as in "DK_77".
        openid = admitStoreAccount(store + "_" + *id);
        details = detailsOf(store, *id);
    } else if (const std::string& account = request["act"]; !account.empty()) {
        openid = findAccount(account);
        // The test for an empty openid must come first, since identities_[""] would create an
        // identity.
        if (openid.empty() || !isPassword(request["pwd"], identities_[openid].password))
            return refuse(UnknownIdentity);
    } else if (const std::string& device = request["mac"]; !device.empty()) {
        // If the answer gets lost, the device asks again, and is still the same guest.
        std::string& guest = guests_[digestOf(device)];
        // Looking up a new device has just created an empty entry for it. The bare
        // identities_[guest] below likewise creates the identity, which the search at the end must
        // find.
        if (guest.empty()) {
            guest = newSecret();
            identities_[guest];
            hasNew_ = true;
        }
        openid = guest;
    }
    const auto found = identities_.find(openid);
    if (found == identities_.end()) return refuse(UnknownIdentity);
    const Identity& identity = found->second;
    // "latest" is 0 until the first login to a region, and "bind" is 1 as soon as there is either
    // kind of account.
    json answer = {{"ret", Done},
                   {"openid", openid},
                   {"bind", identity.account.empty() && identity.storeAccount.empty() ? 0 : 1},
                   {"latest", identity.latest},
                   {"region", 1}};
    answer.update(details);
    return say(answer);
}

std::string Accounts::admitStoreAccount(const std::string& name) {
    std::string openid = findAccount(name, &Identity::storeAccount);
    if (openid.empty()) {
        openid = newSecret();
        identities_[openid].storeAccount = name;
        hasNew_ = true;
    }
    return openid;
}

HttpAnswer Accounts::enter(const HttpRequest& request, int port) {
    const auto found = identities_.find(request["openid"]);
    if (found == identities_.end()) return refuse(UnknownIdentity);
    // Text that isn't a number gives 0, which is refused like any region below 1.
    const int region = std::atoi(request["region"].c_str());
    if (region < 1 || region > regions_) return refuse(RegionClosed);

    Identity& identity = found->second;
    if (!identity.roles.contains(region)) {
        // Without a name no role is made, and NoRole tells the client that one is needed.
        if (!request.query.contains("roleName")) return refuse(NoRole);
        const std::string& name = request["roleName"];
        if (!isRoleName(name)) return refuse(NameForbidden);
        if (isTaken(region, name)) return refuse(NameTaken);
        // The secret and the store stay empty only until the lines below, which every login passes
        // through.
        identity.roles[region] = {newUid(), name, "", ""};
        hasNew_ = true;
    }
    // Each login replaces the secret, so the one from an earlier login no longer lets anybody in.
    const std::string secret = newSecret();
    Role& role = identity.roles[region];
    role.secret = digestOf(secret);
    role.store = storeOfBuild(request["platform"]);
    identity.latest = region;
    // With a new role, answer() does the saving and can refuse the login. Otherwise the login goes
    // on even if this fails.
    if (!hasNew_) write();  // so that he needn't log in again after a restart
    return say({{"ret", Done},
                {"id", role.uid},
                {"server", "127.0.0.1"},
                {"port", std::to_string(port)},
                {"secret", secret},
                {"sid", std::to_string(region)}});
}

HttpAnswer Accounts::bind(const HttpRequest& request) {
    const auto found = identities_.find(request["openid"]);
    const std::string &account = request["act"], &password = request["pwd"];
    if (found == identities_.end() || !isName(account) || password.empty()) return refuse(UnknownIdentity);
    // If the first answer got lost, the client asks again.
    if (found->second.account == account && isPassword(password, found->second.password)) return refuse(Done);
    // This has to follow the check for a repeated request, which would otherwise be refused as
    // already bound.
    if (!found->second.account.empty()) return refuse(AlreadyBound);
    if (!findAccount(account).empty()) return refuse(AccountTaken);
    found->second.account = account;
    found->second.password = hashPassword(password);
    hasNew_ = true;
    return refuse(Done);
}

HttpAnswer Accounts::bindToStore(const HttpRequest& request) {
    const std::string& id = request["act"];
    // The token must unseal to the same id that the request names, so an id alone isn't enough.
    if (id.empty() || unseal("GOOGLE", request["token"]) != id) return refuse(WrongQuery);
    const auto guest = identities_.find(request["openid"]);
    if (guest == identities_.end()) return refuse(UnknownIdentity);
    if (!guest->second.storeAccount.empty()) return refuse(AlreadyBoundToStore);
    // Somebody may have logged in with this store account already. If he has no city there, the guest's city
    // moves to it.
    const std::string account = "GOOGLE_" + id, earlier = findAccount(account, &Identity::storeAccount);
    // The earlier identity gives up the store account before the guest gets it, so that
    // findAccount() has only one to find. It is kept if it has a role in any region.
    if (!earlier.empty()) {
        if (!identities_[earlier].roles.empty()) return refuse(StoreAccountTaken);
        identities_[earlier].storeAccount.clear();
    }
    guest->second.storeAccount = account;
    hasNew_ = true;
    return refuse(Done);
}

bool Accounts::mayEnter(const std::string& uid, const std::string& secret) const {
    const Role* role = find(uid);
    return role && role->secret == digestOf(secret);
}

// The reference is to the role's own string. Copy it if it has to last beyond a rename or another
// request.
const std::string& Accounts::nameOf(const std::string& uid) const {
    const Role* role = find(uid);
    return role ? role->name : none;
}

const std::string& Accounts::storeOf(const std::string& uid) const {
    const Role* role = find(uid);
    return role ? role->store : none;
}

// Regions count from 1, so 0 can't be mistaken for one.
int Accounts::regionOf(const std::string& uid) const {
    for (const auto& [openid, identity] : identities_)
        for (const auto& [region, role] : identity.roles)
            if (role.uid == uid) return region;
    return 0;
}

// The role's own uid is passed along, so its present name doesn't stand in its way.
int Accounts::refusalOfName(const std::string& uid, const std::string& name) const {
    if (!isRoleName(name)) return NameForbidden;
    return isTaken(regionOf(uid), name, uid) ? NameTaken : Done;
}

// Doesn't check the name; refusalOfName() is there for that. An unchanged name costs no write.
void Accounts::rename(const std::string& uid, const std::string& name) {
    if (nameOf(uid) == name) return;
    for (auto& [openid, identity] : identities_)
        for (auto& [region, role] : identity.roles)
            if (role.uid == uid) role.name = name;
    write();
}

// Compares exactly, unlike isTaken(), and looks in all regions.
std::string Accounts::uidOf(const std::string& name) const {
    for (const auto& [openid, identity] : identities_)
        for (const auto& [region, role] : identity.roles)
            if (role.name == name) return role.uid;
    return "";
}

const Accounts::Role* Accounts::find(const std::string& uid) const {
    for (const auto& [openid, identity] : identities_)
        for (const auto& [region, role] : identity.roles)
            if (role.uid == uid) return &role;
    return nullptr;
}

bool Accounts::isTaken(int region, const std::string& name, const std::string& uid) const {
    return isTakenByOthers_(region, name) || std::ranges::any_of(identities_, [&](const auto& entry) {
               const auto role = entry.second.roles.find(region);
               return role != entry.second.roles.end() && role->second.uid != uid &&
                      isSameName(role->second.name, name);
           });
}

// An empty name would match the first identity that has no such account, such as a guest, so
// callers have to rule it out.
std::string Accounts::findAccount(const std::string& name, std::string Identity::*kind) const {
    const auto found =
        std::ranges::find_if(identities_, [&](const auto& entry) { return entry.second.*kind == name; });
    return found == identities_.end() ? "" : found->first;
}

void Accounts::read() {
    const auto text = host::readFile(file_);
    // No file yet means a first start, with nobody known.
    if (!text) return;
    // Text that isn't JSON doesn't throw here. It gives a value that is no object, so both parts
    // below fail and the file counts as damaged.
    const json content = json::parse(*text, nullptr, false);
    bool isSound = true;
    // An entry that can't be read is left out, and the others are kept.
    const auto readEach = [&](const char* part, const auto& take) {
        if (!content.is_object() || !content.contains(part)) return void(isSound = false);
        for (const auto& [key, entry] : content[part].items()) try {
                take(key, entry);
            } catch (const json::exception&) {
                isSound = false;
            }
    };
    readEach("identities", [this](const std::string& openid, const json& from) {
        // Filled completely before it is stored, so an entry that throws halfway leaves nothing
        // behind. at() throws for a missing key, while value() accepts its absence.
        Identity identity;
        identity.account = from.at("account");
        identity.password = from.at("password");
        identity.storeAccount = from.value("storeAccount", "");
        identity.latest = from.at("latest");
        for (const json& role : from.at("roles"))
            identity.roles[role.at("region")] = {role.at("uid"), role.at("name"), role.at("secret"),
                                                 role.value("store", "")};
        identities_[openid] = std::move(identity);
    });
    readEach("guests", [this](const std::string& device, const json& openid) {
        // Needs the identities to be read first. A device whose identity was lost is dropped, and
        // becomes a new guest when it asks again.
        if (identities_.contains(openid)) guests_[device] = openid;
    });
    if (isSound) return;
    // The damaged file must be out of the way before write() puts what could be read in its place.
    host::setAside(file_);
    write();
}

// Writes everything anew each time. The keys must be those that read() asks for.
bool Accounts::write() const {
    json identities = json::object();
    for (const auto& [openid, identity] : identities_) {
        json roles = json::array();
        for (const auto& [region, role] : identity.roles)
            roles.push_back({{"region", region},
                             {"uid", role.uid},
                             {"name", role.name},
                             {"secret", role.secret},
                             {"store", role.store}});
        identities[openid] = {{"account", identity.account},
                              {"password", identity.password},
                              {"storeAccount", identity.storeAccount},
                              {"latest", identity.latest},
                              {"roles", roles}};
    }
    const json content = {{"identities", identities}, {"guests", guests_}};
    // Names from a store or a player's file may be invalid UTF-8, which must not stop this.
    return host::writeFile(file_, content.dump(2, ' ', false, json::error_handler_t::replace));
}

}  // namespace korvalt::server
