/*
 * Declares an adapter that adds a wait for the kit before the login screen, and otherwise fills in
 * the steps of KitPlatform's login.
 */
#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

class Platform91_android : public KitPlatform {
public:
    Platform91_android()
        : KitPlatform({.kit = "com.quillmere.sdk91/NDHelper",
                       .beforeLogin = 1000,
                       .beforeFailure = 100,
                       .logs = false}) {}

    // Goes past KitPlatform's own list to the one of the base.
    std::vector<ServerCountry> getServerList() const override { return PlatformBase::getServerList(); }
    void showLogin() override;
    void serverCharge(const PayPackage& package) override;

protected:
    bool openKit(const host::NativeCallback& answered) override;
    bool hasStayed(const JsonRecord& answer) const override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
};

}  // namespace korvalt
