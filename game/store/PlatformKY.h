/*
 * Declares the adapter for the KY kit on top of Platform91_ios.
 */
#pragma once

#include <cstdint>

#include "game/store/Platform91_ios.h"

namespace korvalt {

class PlatformKY : public Platform91_ios {
public:
    PlatformKY() : Platform91_ios("KYHelper") {}

    void switchAccount(IdentityCallback changed) override;
    void loginOut() override;
    void leaveAccount() override { switchAccount({}); }
    void serverCharge(const PayPackage& package) override;

protected:
    void left() override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    std::string nameOf(const LoginAnswer& answer) const override { return answer.text("username"); }

private:
    // Number of the last order; each new one is greater. If the clock still shows 5000 after order
    // 5000, the next gets 5001.
    std::int64_t lastOrder_ = 0;
};

}  // namespace korvalt
