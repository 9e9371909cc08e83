/*
 * Declares a PagePlatform adapter that can also bind an account, with the kit's login record as
 * the source of id, token and name.
 */
#pragma once

#include "game/store/PagePlatform.h"

namespace korvalt {

class PlatformWDJ : public PagePlatform {
public:
    PlatformWDJ()
        : PagePlatform({.kit = "com/quillmere/wdj/WDJHelper", .stopsShine = false, .logs = false}) {}

    void execute() override;
    void bindAccount(LoginScreens::Bind bind, const std::string& openid,
                     std::function<void(const Account&)> registered) override;
    void serverCharge(const PayPackage& package) override;

protected:
    bool openKit(const host::NativeCallback& answered) override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    // The name is the third piece of the kit's answer, as kept in login(); the login server's
    // answer isn't used.
    std::string nameOf(const LoginAnswer&) const override { return login().text("name"); }
};

}  // namespace korvalt
