/*
 * Connects the game to the kit SDK_PP, which is asked for the player's name and gets the login and
 * the charges. Between calls the adapter keeps a kit callback and a flag for the store's centre.
 */
#pragma once

#include "game/store/PagePlatform.h"

namespace korvalt {

class PlatformPP : public PagePlatform {
public:
    PlatformPP() : PagePlatform({.kit = "SDK_PP", .beforeLogin = 0, .logs = false}) {}

    Buttons buttons() const override { return {.center = true}; }
    void execute() override;
    std::vector<ServerCountry> getServerList() const override;
    void getLoginInfo(IdentityCallback known, bool retry) override;
    void serverCharge(const PayPackage& package) override;
    void showCenter() override;

protected:
    bool openKit(const host::NativeCallback& answered) override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    // Asks the kit at each call and ignores the login answer, so the name is that of the player
    // whom the kit holds at that moment.
    std::string nameOf(const LoginAnswer&) const override { return kit().askNamed("currentUserName").text(); }

private:
    host::NativeCallback answered_;
    bool inCenter_ = false;  // only from the store's centre can a player log out
};

}  // namespace korvalt
