#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Module.h"

namespace korvalt {

class LoginAnswer;

struct Account {
    std::string openid, act, pwd;
};

// How an app store changes the login screen. What isn't set stays as it is.
struct LoginLook {
    std::optional<bool> registers = {};  // whether there is a button to register
    // Whether a light runs over "enter"; off while the store's kit is asked.
    std::optional<bool> shines = {};
    // Adds a second button beside "enter", which logs in with another kind of account.
    std::function<void()> otherAccount = {};
};

// The screens of the login, as far as the connection needs them. They are made in game/login.
class LoginScreens {
public:
    virtual ~LoginScreens() = default;

    // Opens a new login screen, also in place of one that is open.
    virtual void open() = 0;
    virtual void close() = 0;
    virtual bool opened() const = 0;
    // Nothing happens unless it is open.
    virtual void adapt(const LoginLook& look) = 0;

    // Asks for the name of a new role. The function may be called again after the name was refused.
    virtual void createRole(std::function<void(const std::string& name)> chosen) = 0;
    virtual void handleInvalidName(int code) = 0;
    virtual void closeRoleWindow() = 0;
    // The servers are closed for a while; the notice says more.
    virtual void showStopServeView(const std::string& notice) = 0;

    // A cover over the scene while a lost connection is made anew.
    virtual void showLoading(bool shown) = 0;

    // Asks for the name and password of an account, and logs in with it.
    virtual void openAccountWindow(std::function<void(const LoginAnswer&)> changed) = 0;
    // Asks for a new account, and binds it to this identity or to a new one.
    enum class Bind { ThisIdentity, NewIdentity };
    virtual void openRegisterWindow(Bind bind, const std::string& openid,
                                    std::function<void(const Account&)> registered) = 0;
};

inline constinit Module<LoginScreens> Login;

}  // namespace korvalt
