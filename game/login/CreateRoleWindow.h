#pragma once

#include <functional>
#include <string>

#include "ui/BaseWindow.h"

namespace korvalt {

class LoginScreen;

// A new player chooses a name. Stays open until the login server has taken it.
class CreateRoleWindow : public BaseWindow {
public:
    explicit CreateRoleWindow(std::function<void(const std::string& name)> chosen);

    // The login server refused the name; another one may be tried at once.
    void handleInvalidName(int code);

private:
    void openedCallback() override;
    void closeCallback() override;

    std::string name() const;
    void proposeName();
    void checkName();
    void confirm();

    std::function<void(const std::string&)> chosen_;
    const engine::Handle<LoginScreen> behind_;  // null when he changes to another region from within the game
    bool asked_ = false;                        // the login server hasn't answered yet
};

}  // namespace korvalt
