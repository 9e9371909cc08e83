#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/Watcher.h"
#include "game/store/Kit.h"
#include "host/Http.h"
#include "net/LoginServer.h"
#include "net/PlatformBase.h"
#include "ui/Loading.h"

namespace korvalt {

// Who buys something. What comes of it is his, also when somebody else plays here by then.
struct Buyer {
    std::string uid, openid;
    int region;
    static Buyer now();
};

// For stores that know the player's account themselves: their kit logs him in, and the login server tells who
// he is in the game. An adapter says how its kit is called and what it answers:
//     void openKit(NativeCallback answered) { kit().call({"login", "(I)V", {answered}}); }
//     host::Query credentialsOf(const JsonRecord& answer) { return {{"token", answer.text("token")}}; }
class KitPlatform : public PlatformBase, protected Watcher {
public:
    std::vector<ServerCountry> getServerList() const override;
    bool isReady() const override { return kit_.isThere(); }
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

    const Kit& kit() const { return kit_; }

    // --- what kits do differently ---

    // Opens the kit's login, which answers once. False when there is none.
    virtual bool openKit(const host::NativeCallback& answered) = 0;
    virtual bool hasLoggedIn(const JsonRecord& answer) const { return answer.number("ret", -1) == 0; }
    // What the login server knows the player by; nothing when the kit has left that out.
    virtual host::Query credentialsOf(const JsonRecord& answer) const = 0;
    virtual void useLogin(const host::Query& credentials) { identify(credentials); }
    // How the login screen greets him.
    virtual std::string nameOf(const LoginAnswer&) const { return kit_.text("getUserName"); }
    // The one that he played in last, else the one that he has chosen now.
    virtual int regionOf(const LoginAnswer& answer, int chosen) const {
        const int latest = answer.number("latest");
        return latest > 0 ? latest : chosen;
    }
    virtual bool isLoggedIn() const { return kit_.flag("checkLogin"); }
    // What the login server says to the credentials, before the login screen hears of it.
    virtual void identified(const LoginAnswer&) {}
    virtual void refused(const LoginAnswer& answer);
    // The kit hasn't logged him in.
    virtual void fail();

    // --- the road that all of them go ---

    enum class Asked { Nothing, Identity, Entry, OtherAccount, Binding };
    Asked asked() const { return asked_; }
    void ask(Asked what) { asked_ = what; }
    void ask(Asked what, IdentityCallback known);
    void askForEntry(const std::string& openid, int region, PreLoginCallback done);
    void logIn();
    void identify(const host::Query& credentials);
    // The login screen hears who the player is.
    void report(const LoginAnswer& answer);
    void reportNobody() { report(LoginAnswer("")); }

    void later(double milliseconds, std::function<void()> function);
    void sendLog(const std::string& event) const;

    // The lord as stores want to know him, as JSON.
    static std::string lordRecord();

    // --- purchases ---

    // Covers the game until the kit has told how the purchase went, or for ten seconds. Each has its own.
    static constexpr double tenSeconds = 10'000, untilTold = 0;
    using Told = std::function<void(const host::NativeValue&)>;
    host::NativeCallback cover(Told told = {}, double longest = tenSeconds,
                               std::function<void()> late = {}) const;
    // The player hears when there is no kit that sells.
    void sell(const std::string& method, const std::string& signature,
              const host::NativeArguments& arguments) const;

    // What kits and servers call back may come when this adapter is gone. A kit's login or payment may also
    // answer twice.
    template <class Function>
    auto whileAlive(Function function) const {
        return [lives = std::weak_ptr(lives_), function = std::move(function)](const auto&... told) {
            if (!lives.expired()) function(told...);
        };
    }
    host::NativeCallback once(Told told) const;

private:
    void openLogin();
    void takeLogin(const JsonRecord& answer);
    void takeAnswer(const LoginAnswer& answer);

    const Habits habits_;
    const Kit kit_;
    Asked asked_ = Asked::Nothing;
    IdentityCallback known_;
    struct Entry {
        std::string openid;
        int region = 0;
        PreLoginCallback done;
    } entry_;
    int tries_ = 0;
    RequestLoading overlay_;
    Subscription later_, silence_, request_;
    const std::shared_ptr<const bool> lives_ = std::make_shared<const bool>(true);
};

}  // namespace korvalt
