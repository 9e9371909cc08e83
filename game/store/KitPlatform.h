#pragma once

#include <string>

#include "base/Watcher.h"
#include "game/store/KitUser.h"
#include "host/Http.h"
#include "net/LoginServer.h"
#include "net/PlatformBase.h"
#include "ui/Loading.h"

namespace korvalt {

// For stores with accounts of their own: the store's kit logs the player in, and the login server tells who
// he is in the game. An adapter reads the kit's answer, and overrides what its kit does differently:
//     host::Query credentialsOf(const JsonRecord& answer) { return {{"token", answer.text("token")}}; }
class KitPlatform : public PlatformBase, protected KitUser, protected Watcher {
public:
    std::vector<ServerCountry> getServerList() const override;
    bool isReady() const override { return kit().isThere(); }
    void getLoginInfo(IdentityCallback known, bool retry) override;
    void clearLoginWindow() override;
    void preLogin(const std::string& openid, int region, PreLoginCallback done) override;
    void switchAccount(IdentityCallback changed) override;
    const char* currency() const override { return "¥"; }

protected:
    struct Habits {
        std::string kit;           // its native class
        double beforeLogin = 500;  // milliseconds, from the login screen's question to the kit's login
        double beforeFailure = 0;
        bool stopsShine = true;  // the one on "enter", while the kit logs in
        bool logs = true;        // reports each login to the login server
    };
    explicit KitPlatform(Habits habits);

    // --- what kits do differently ---

    // Opens the kit's login, which gives a single answer. False when the kit has no login.
    virtual bool openKit(const host::NativeCallback& answered) {
        return kit().call("login", "(I)V", {answered});
    }
    virtual bool hasLoggedIn(const JsonRecord& answer) const { return answer.number("ret", -1) == 0; }
    // Whether the player has cancelled the change to another account.
    virtual bool hasStayed(const JsonRecord&) const { return false; }
    // The credentials for the login server; empty when the kit's answer lacks them.
    virtual host::Query credentialsOf(const JsonRecord& answer) const = 0;
    virtual void useLogin(const host::Query& credentials) { identify(credentials); }
    // The name with which the login screen greets the player.
    virtual std::string nameOf(const LoginAnswer&) const { return kit().text("getUserName"); }
    // The region in which the player played last, else the one that he has chosen now.
    virtual int regionOf(const LoginAnswer& answer, int chosen) const {
        const int latest = answer.number("latest");
        return latest > 0 ? latest : chosen;
    }
    virtual bool isLoggedIn() const { return kit().flag("checkLogin"); }
    // Called with the login server's answer to the credentials, before the login screen gets it.
    virtual void identified(const LoginAnswer&) {}
    virtual void refused(const LoginAnswer& answer);
    // Called when the kit hasn't logged the player in.
    virtual void fail() {
        endLogin();
        reportNobody();
    }

    // --- what all kits have in common ---

    enum class Asked { Nothing, Identity, Entry, OtherAccount, Binding };
    Asked asked() const { return asked_; }
    // The kit's answer to the last successful login.
    const JsonRecord& login() const { return login_; }
    // For kits that have a separate method for changing the account. If the first try brings no credentials,
    // the others use the normal login.
    bool isSwitching() const { return asked_ == Asked::OtherAccount && tries_ == 0; }
    // Begins something. What was begun before is given up: its answers don't count any more.
    void ask(Asked what);
    void ask(Asked what, IdentityCallback known);
    void askForEntry(const std::string& openid, int region, PreLoginCallback done);
    void logIn();
    void endLogin();  // stops waiting; an answer of the kit still counts
    void identify(const host::Query& credentials);
    void askServer(const std::string& request, const host::Query& query,
                   std::function<void(const LoginAnswer&)> answered);
    bool isIdentifying() const { return static_cast<bool>(request_); }
    // Tells the login screen who the player is.
    void report(const LoginAnswer& answer);
    void reportNobody() { report(LoginAnswer("")); }

    // The player's number at the store, for stores where the login server tells it.
    static std::string storeIdOf(const LoginAnswer& answer);

    void later(double milliseconds, std::function<void()> function);
    void sendLog(const std::string& event) const;

    // The lord's data for the store, as JSON.
    static std::string lordRecord();

    // For stores that sell only with an order from the login server.
    void order(const host::Query& query, std::function<void(const LoginAnswer&)> ordered) const;

private:
    void openLogin();
    void takeLogin(const JsonRecord& answer);
    void takeAnswer(const LoginAnswer& answer);

    const Habits habits_;
    Asked asked_ = Asked::Nothing;
    int begun_ = 0;  // how often something was asked
    IdentityCallback known_;
    struct Entry {
        std::string openid;
        int region = 0;
        PreLoginCallback done;
    } entry_;
    int tries_ = 0;
    JsonRecord login_{""};
    RequestLoading overlay_;
    Subscription later_, silence_, request_;
};

}  // namespace korvalt
