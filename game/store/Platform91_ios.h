#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

class Platform91_ios : public KitPlatform {
public:
    Platform91_ios() : Platform91_ios("NdSdkHelper") {}

    void execute() override;
    std::vector<ServerCountry> getServerList() const override { return PlatformBase::getServerList(); }
    void getLoginInfo(IdentityCallback known, bool retry) override;
    void switchAccount(IdentityCallback changed) override;
    void loginOut() override;
    void serverCharge(const PayPackage& package) override;

protected:
    explicit Platform91_ios(std::string kit) : KitPlatform({.kit = std::move(kit), .logs = false}) {}

    // Called when the player has logged out in the kit, which he can do at any time.
    virtual void left();

    bool openKit(const host::NativeCallback& answered) override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    std::string nameOf(const LoginAnswer& answer) const override;
    bool isLoggedIn() const override;

private:
    // The kit keeps one function for all its logins.
    host::NativeCallback answered_;
    bool switches_ = false;
    bool hasLeft_ = false;  // then the login screen doesn't open the kit's login by itself
};

}  // namespace korvalt
