#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

// The store's account is that of the phone itself, so players can't change it in the game.
class PlatformMI : public KitPlatform {
public:
    PlatformMI()
        : KitPlatform({.kit = "com/quillmere/MI/MIHelper", .beforeLogin = 1000, .stopsShine = false}) {}

    Buttons buttons() const override { return {.accounts = false, .otherAccount = false}; }
    void switchAccount(IdentityCallback changed) override;
    void loginOut() override;
    void serverCharge(const PayPackage& package) override;

protected:
    host::Query credentialsOf(const JsonRecord& answer) const override;
    std::string nameOf(const LoginAnswer& answer) const override;
};

}  // namespace korvalt
