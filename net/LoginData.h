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
    // The login server's last answer about the identity that was used last. lastOpenid() is that identity
    // alone, "" for none.
    LoginAnswer identity() const;
    std::string lastOpenid() const;
    // Remembers an identity, and tells the player when the device can't store it.
    void putIdentity(const LoginAnswer& answer);
    void forgetIdentity();

    // Called when the login server doesn't know an identity. That may be a mistake. So an identity that has a
    // city is remembered, and asked for again at each login, before newer ones.
    void loseIdentity(const std::string& openid);
    std::vector<std::string> lostIdentities() const;  // the oldest first
    bool hasCity(const std::string& openid) const;

    // The key with which the login server makes a new guest. It stays the same until the guest's identity is
    // known, so that asking again doesn't make another guest.
    std::string newGuestKey();
    // The next guest will get another key.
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
