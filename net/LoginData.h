#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Module.h"
#include "net/Login.h"

namespace korvalt {

class LoginAnswer;

// What the device remembers of the player's accounts. An identity (openid) is what the login server knows a
// player by; it may be bound to an account with name and password.
class AccountStore {
public:
    // What the login server has said of the identity that was used last, and that identity alone, "" for
    // none.
    LoginAnswer identity() const;
    std::string lastOpenid() const;
    // Tells the player when the device can't remember it.
    void putIdentity(const LoginAnswer& answer);
    void forgetIdentity();

    // The login server doesn't know it, which may be a mistake: one with a city is asked for again at each
    // login, before a newer one.
    void loseIdentity(const std::string& openid);
    std::vector<std::string> lostIdentities() const;  // the oldest first
    bool hasCity(const std::string& openid) const;

    // Asks for a new guest in place of an identity. It stays the same until that identity is known, so that
    // asking again doesn't make another guest.
    std::string newGuestKey();
    // The next one will be another.
    void forgetGuestKey();

    // Passwords are kept encrypted.
    void putAccount(const Account& account);
    std::optional<Account> getAccount(const std::string& openid) const;

    void setLocalBind(const std::string& openid, bool bound);
    bool accountIsBound(const std::string& openid) const;

    // The region that an identity entered last, 0 for none.
    void putRegion(const std::string& openid, int region);
    int getRegion(const std::string& openid) const;

private:
    void keepIdentity();
    void putLost(const std::vector<std::string>& openids);
};

inline constinit Module<AccountStore> LoginData;

}  // namespace korvalt
