#pragma once

#include <functional>
#include <string>

#include "net/Login.h"
#include "ui/Dialog.h"

namespace korvalt {

// Asks for the name and password of a new account, and binds it to the player's identity: to that of the
// guest who plays now, whose city is safe from then on, or to a new one.
class RegisterWindow : public Dialog {
public:
    RegisterWindow(LoginScreens::Bind bind, std::string openid,
                   std::function<void(const Account&)> registered);

private:
    void confirm();
    void requestBind(const Account& account);
    void bound(const Account& account, int code);

    std::string_view done_;  // what the player is told at the end
    std::string openid_;     // "" until the new identity is known
    std::function<void(const Account&)> registered_;
    Subscription request_;
};

}  // namespace korvalt
