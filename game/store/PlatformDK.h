/*
 * Declares the adapter for the DK kit, which defines how a login is recognised and turned into
 * credentials and leaves the rest of it to KitPlatform.
 */
#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

class PlatformDK : public KitPlatform {
public:
    PlatformDK() : KitPlatform({.kit = "com/quillmere/DK/DKHelper"}) {}

    void execute() override;
    void loginOut() override;
    void extendData() override;
    void serverCharge(const PayPackage& package) override;

protected:
    bool hasLoggedIn(const JsonRecord& answer) const override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
};

}  // namespace korvalt
