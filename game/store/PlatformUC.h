/*
 * Declares a KitPlatform adapter that adds its own logout, player data and purchases to the login.
 */
#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

class PlatformUC : public KitPlatform {
public:
    PlatformUC() : KitPlatform({.kit = "com/quillmere/uc/UCHelper"}) {}

    void loginOut() override;
    void extendData() override;
    void serverCharge(const PayPackage& package) override;

protected:
    bool openKit(const host::NativeCallback& answered) override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    // The store's id serves as the name, so the player is greeted with that id.
    std::string nameOf(const LoginAnswer& answer) const override { return storeIdOf(answer); }
};

}  // namespace korvalt
