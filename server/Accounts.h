#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "server/Network.h"

namespace korvalt::server {

// Whether a lord or an alliance may have this name.
bool isRoleName(const std::string& name);

// The login server: who the players are, which accounts and roles they have, and with which secret they may
// enter the game.
class Accounts {
public:
    // Whether a neighbour, who has no account, has this name in a region.
    using IsTaken = std::function<bool(int region, const std::string& name)>;

    // Reads the file, and keeps it up to date.
    Accounts(std::string file, int regions, IsTaken isTakenByOthers);

    // "index.game", "login.game" and both "bind.game", with JSON answers. Nothing for any other request.
    std::optional<HttpAnswer> answer(const HttpRequest& request, int port);

    // Whether this is the secret of the role's latest login.
    bool mayEnter(const std::string& uid, const std::string& secret) const;
    // The name of a role; "" when there is no such role.
    const std::string& nameOf(const std::string& uid) const;
    int regionOf(const std::string& uid) const;
    // Why a role can't have this name, as one of the client's error codes; 0 when it can.
    int refusalOfName(const std::string& uid, const std::string& name) const;
    void rename(const std::string& uid, const std::string& name);
    // The app store of the build that the latest login came from, as storeOfBuild() names it.
    const std::string& storeOf(const std::string& uid) const;
    // "" when nobody has this name.
    std::string uidOf(const std::string& name) const;

private:
    struct Role {
        std::string uid, name, secret, store;
    };
    struct Identity {
        std::string account, password;
        std::string storeAccount;  // such as "DK_77"
        int latest = 0;
        std::map<int, Role> roles;  // by region
    };

    std::optional<HttpAnswer> find(const HttpRequest& request, int port);
    HttpAnswer identify(const HttpRequest& request);
    HttpAnswer enter(const HttpRequest& request, int port);
    HttpAnswer bind(const HttpRequest& request);
    HttpAnswer bindToStore(const HttpRequest& request);

    // The openid of a store account, which gets one when it comes for the first time.
    std::string admitStoreAccount(const std::string& name);
    const Role* find(const std::string& uid) const;
    // Whether a neighbour or another role than the given one has this name in the region.
    bool isTaken(int region, const std::string& name, const std::string& uid = "") const;
    // The openid that has such an account; "" when there is none.
    std::string findAccount(const std::string& name, std::string Identity::*kind = &Identity::account) const;
    void read();
    bool write() const;  // false if that fails, which is logged

    const std::string file_;
    const int regions_;
    const IsTaken isTakenByOthers_;
    std::map<std::string, Identity> identities_;  // by openid
    std::map<std::string, std::string> guests_;   // openids, by the digest of the device's key
    bool hasNew_ = false;                         // something must be saved before the client is answered
};

}  // namespace korvalt::server
