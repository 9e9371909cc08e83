/*
 * Declares the adapter for the HW kit, which supplies credentials, payment and logout and takes
 * the rest of its login from KitPlatform.
 */
#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

class PlatformHW : public KitPlatform {
public:
    PlatformHW() : KitPlatform({.kit = "com/quillmere/huawei/HWHelper", .beforeFailure = 500}) {}

    void loginOut() override { kit().call("logout"); }
    void serverCharge(const PayPackage& package) override;

protected:
    host::Query credentialsOf(const JsonRecord& answer) const override;
};

}  // namespace korvalt
