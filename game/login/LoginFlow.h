#pragma once

#include <optional>

#include "net/Login.h"
#include "ui/Loading.h"

namespace korvalt {

// Opens the screens and windows of the login when the connection asks for them.
class LoginFlow : public LoginScreens {
public:
    void open() override;
    void close() override;
    bool opened() const override;
    void adapt(const LoginLook& look) override;

    void createRole(std::function<void(const std::string& name)> chosen) override;
    void handleInvalidName(int code) override;
    void closeRoleWindow() override;
    void showStopServeView(const std::string& notice) override;
    void showLoading(bool shown) override;
    void openAccountWindow(std::function<void(const LoginAnswer&)> changed) override;
    void openRegisterWindow(Bind bind, const std::string& openid,
                            std::function<void(const Account&)> registered) override;

private:
    bool first_ = true;  // the first login since the game was started
    std::optional<Sceneloading> loading_;
};

}  // namespace korvalt
