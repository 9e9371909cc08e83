#pragma once

#include <functional>
#include <optional>
#include <string>

#include "net/Login.h"
#include "net/LoginServer.h"
#include "ui/Dialog.h"

namespace korvalt {

// Asks for the name and password of a new account, and binds it to the player's identity: either to the
// present guest, whose city is safe from then on, or to a new identity.
class RegisterWindow : public Dialog {
public:
    RegisterWindow(LoginScreens::Bind bind, std::string openid,
                   std::function<void(const Account&)> registered);

private:
    void confirm();
    void requestGuest(const std::string& name, const std::string& password);
    void requestBind(const Account& account);
    void refuse(int code);

    std::string openid_;                // "" until the new identity is known
    std::optional<LoginAnswer> guest_;  // the login server's answer about the new identity
    std::function<void(const Account&)> registered_;
};

}  // namespace korvalt
