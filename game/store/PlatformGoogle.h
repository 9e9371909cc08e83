#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

// A guest is identified by his device, until he binds his city to an account from another service. The kit
// keeps paid orders until the login server has settled them.
class PlatformGoogle : public KitPlatform {
public:
    PlatformGoogle() : PlatformGoogle(Edition()) {}
    Buttons buttons() const override { return {.registers = true}; }

    void execute() override;
    void getLoginInfo(IdentityCallback known, bool retry) override;
    void preLogin(const std::string& openid, int region, PreLoginCallback done) override;
    void bindAccount(LoginScreens::Bind bind, const std::string& openid,
                     std::function<void(const Account&)> registered) override;
    void switchAccount(IdentityCallback changed) override;
    void loginOut() override;
    const char* currency() const override { return "$"; }
    void serverCharge(const PayPackage& package) override;
    void invokeActionComplete(Milestone reached) override;

protected:
    struct Edition {
        std::string kit = "com/quillmere/google/GoogleHelper";
        double beforeLogin = 2000;
        bool logs = false;
        bool startsKit = true;
        bool asksGuests = true;        // a player without a saved login enters as a guest first
        bool offersBinding = true;     // offers it again after a failed login
        bool entersWhenBound = false;  // if the device or the account turns out to be bound already
        bool namesStore = true;        // with each order
    };
    explicit PlatformGoogle(Edition edition);

    bool openKit(const host::NativeCallback& answered) override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    void useLogin(const host::Query& credentials) override;
    void identified(const LoginAnswer& answer) override;
    void refused(const LoginAnswer& answer) override;
    void fail() override;

private:
    host::Query guest() const;
    void takeBinding(int code, const host::Query& credentials);
    void notify(const std::string& message) const;
    void startOrders();
    using KitPlatform::report;
    void report(const JsonRecord& order, const Buyer& buyer) const;

    const Edition edition_;
    bool isOutside_ = false;  // logs in with an account from another service
    bool isKnown_ = false;    // to the login server
    std::string guest_;       // the openid that is being bound
    Buyer payer_ = {};        // of the orders that the kit has kept
    Subscription orders_;
};

// Another edition of it, which asks for an account from another service first.
class PlatformZOQ : public PlatformGoogle {
public:
    PlatformZOQ()
        : PlatformGoogle({.kit = "com/quillmere/zoq/GoogleHelper",
                          .beforeLogin = 1000,
                          .logs = true,
                          .startsKit = false,
                          .asksGuests = false,
                          .offersBinding = false,
                          .entersWhenBound = true,
                          .namesStore = false}) {}
};

}  // namespace korvalt
