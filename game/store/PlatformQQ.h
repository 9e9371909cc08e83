/*
 * Declares an adapter on top of KitPlatform that overrides how credentials, names and regions are
 * read from a login, and how a purchase is made.
 */
#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

// A store whose regions begin with number 2.
class PlatformQQ : public KitPlatform {
public:
    PlatformQQ() : KitPlatform({.kit = "com/quillmere/tencent/TencentHelper", .stopsShine = false}) {}

    Buttons buttons() const override { return {.storePage = true}; }
    std::vector<ServerCountry> getServerList() const override;
    void preLogin(const std::string& openid, int region, PreLoginCallback done) override;
    // Also called by pay() when the kit reports that the login has ended.
    void loginOut() override { kit().call("loginOut"); }
    void serverCharge(const PayPackage& package) override;
    void openUrl(const std::string& address) override;

protected:
    host::Query credentialsOf(const JsonRecord& answer) const override;
    std::string nameOf(const LoginAnswer& answer) const override;
    // The result depends on the answer alone; chosen has no influence.
    int regionOf(const LoginAnswer& answer, int chosen) const override;
    void identified(const LoginAnswer& answer) override;

private:
    // Expects code 0 with an order, or the code for an ended login, which the kit needs to see
    // too.
    void pay(int code, const std::string& order);
};

}  // namespace korvalt
