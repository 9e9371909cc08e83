#pragma once

#include <string>

#include "base/Watcher.h"
#include "game/store/KitUser.h"
#include "host/Http.h"
#include "net/LoginServer.h"
#include "net/PlatformBase.h"
#include "ui/Loading.h"

namespace korvalt {

// For stores that know the player's account themselves: their kit logs him in, and the login server tells who
// he is in the game. An adapter says what its kit answers, and where it is called in another way:
//     host::Query credentialsOf(const JsonRecord& answer) { return {{"token", answer.text("token")}}; }
class KitPlatform : public PlatformBase, protected KitUser, protected Watcher {
public:
    std::vector<ServerCountry> getServerList() const override;
    bool isReady() const override { return kit().isThere(); }
    void getLoginInfo(IdentityCallback known, bool retry) override;
    void clearLoginWindow() override;
    void preLogin(const std::string& openid, int region, PreLoginCallback done) override;
    void switchAccount(IdentityCallback changed) override;

protected:
    struct Habits {
        std::string kit;           // its native class
        double beforeLogin = 500;  // milliseconds, from the login screen's question to the kit's login
        double beforeFailure = 0;
        bool stopsShine = true;  // on "enter", while the kit logs in
        bool logs = true;        // tells the login server of each login
    };
    explicit KitPlatform(Habits habits);

    // --- what kits do differently ---

    // Opens the kit's login, which answers once. False when there is none.
    virtual bool openKit(const host::NativeCallback& answered) {
        return kit().call("login", "(I)V", {answered});
    }
    virtual bool hasLoggedIn(const JsonRecord& answer) const { return answer.number("ret", -1) == 0; }
    // The player has thought better of another account.
    virtual bool hasStayed(const JsonRecord&) const { return false; }
    // What the login server knows the player by; nothing when the kit has left that out.
    virtual host::Query credentialsOf(const JsonRecord& answer) const = 0;
    virtual void useLogin(const host::Query& credentials) { identify(credentials); }
    // How the login screen greets him.
    virtual std::string nameOf(const LoginAnswer&) const { return kit().text("getUserName"); }
    // The one that he played in last, else the one that he has chosen now.
    virtual int regionOf(const LoginAnswer& answer, int chosen) const {
        const int latest = answer.number("latest");
        return latest > 0 ? latest : chosen;
    }
    virtual bool isLoggedIn() const { return kit().flag("checkLogin"); }
    // What the login server says to the credentials, before the login screen hears of it.
    virtual void identified(const LoginAnswer&) {}
    virtual void refused(const LoginAnswer& answer);
    // The kit hasn't logged him in.
    virtual void fail() {
        endLogin();
        reportNobody();
    }

    // --- the road that all of them go ---

    enum class Asked { Nothing, Identity, Entry, OtherAccount, Binding };
    Asked asked() const { return asked_; }
    // What the kit has said to the last login that came to something.
    const JsonRecord& login() const { return login_; }
    // Some kits have a method of its own for another account. Who has to be asked again logs in anew.
    bool isSwitching() const { return asked_ == Asked::OtherAccount && tries_ == 0; }
    void ask(Asked what) { asked_ = what; }
    void ask(Asked what, IdentityCallback known);
    void askForEntry(const std::string& openid, int region, PreLoginCallback done);
    void logIn();
    void endLogin();  // nobody waits for the kit any more, which is heard all the same
    void identify(const host::Query& credentials);
    bool isIdentifying() const { return static_cast<bool>(request_); }
    // The login screen hears who the player is.
    void report(const LoginAnswer& answer);
    void reportNobody() { report(LoginAnswer("")); }

    // The player's number at the store, where the login server tells that.
    static std::string storeIdOf(const LoginAnswer& answer);

    void later(double milliseconds, std::function<void()> function);
    void sendLog(const std::string& event) const;

    // The lord as stores want to know him, as JSON.
    static std::string lordRecord();

    // Some stores want an order of the login server before they sell.
    void order(const host::Query& query, std::function<void(const LoginAnswer&)> ordered) const;

private:
    void openLogin();
    void takeLogin(const JsonRecord& answer);
    void takeAnswer(const LoginAnswer& answer);

    const Habits habits_;
    Asked asked_ = Asked::Nothing;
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
