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

    // The player has logged out in the kit, wherever he is.
    virtual void left();

    bool openKit(const host::NativeCallback& answered) override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    std::string nameOf(const LoginAnswer& answer) const override;
    bool isLoggedIn() const override;

private:
    // The kit keeps one function for all its logins.
    host::NativeCallback answered_;
    bool switches_ = false;
    bool hasLeft_ = false;  // he isn't asked at once who he is now
};

}  // namespace korvalt
