#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "base/Observer.h"
#include "net/LoginServer.h"
#include "net/PlatformBase.h"

namespace korvalt {

// For builds without an app store: the game's own accounts, and guests.
class PlatformLocal : public PlatformBase {
public:
    Buttons buttons() const override { return {.registers = name.empty(), .accounts = name != "ZOQ"}; }
    std::vector<ServerCountry> getServerList() const override;
    void expectLogin() override;
    void getLoginInfo(IdentityCallback known, bool retry) override;
    void clearLoginWindow() override;
    void preLogin(const std::string& openid, int region, PreLoginCallback done) override;
    void bindAccount(LoginScreens::Bind bind, const std::string& openid,
                     std::function<void(const Account&)> registered) override;
    void switchAccount(IdentityCallback changed) override;

private:
    void ask();
    void retry();
    void request(const std::string& openid);
    void answered(const std::string& openid, const LoginAnswer& answer);
    void choose();
    void take(const LoginAnswer& answer);

    IdentityCallback known_;  // empty while nobody waits
    std::deque<std::vector<Subscription>> tries_;
    // The latest try asks for the last identity, and for those that the login server may have lost. The
    // answer about a new guest has the key "".
    std::vector<std::string> identities_;
    std::map<std::string, LoginAnswer> answers_;
    Subscription retry_;
};

}  // namespace korvalt
