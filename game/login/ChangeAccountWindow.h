#pragma once

#include <functional>

#include "net/Login.h"
#include "ui/Dialog.h"

namespace korvalt {

// Asks for the name and password of an account, and logs in with it.
class ChangeAccountWindow : public Dialog {
public:
    explicit ChangeAccountWindow(std::function<void(const LoginAnswer&)> changed);
    // Asks developers for an id and its secret instead, with which the game server lets them in.
    enum ForDevelopers { forDevelopers };
    explicit ChangeAccountWindow(ForDevelopers);

private:
    void login();

    std::function<void(const LoginAnswer&)> changed_;
};

}  // namespace korvalt
