#pragma once

#include <functional>
#include <string>

#include "base/Module.h"

namespace korvalt {

class LoginAnswer;

struct MessageBox {
    std::string text;
    std::string title = {};  // by habit that of all hints
    std::function<void()> ok = {}, cancel = {};
    bool mayCancel = false;  // has a second button for that
};

// What the connection tells the player, whatever is on the screen. Texts come ready to be shown.
class ConnectionNotices {
public:
    virtual ~ConnectionNotices() = default;

    // The small sign that an answer is awaited.
    virtual void showWaiting(bool shown) = 0;
    // The cover over the whole scene while a lost connection is made anew.
    virtual void showLoading(bool shown) = 0;
    virtual void showFloatMsg(const std::string& text) = 0;
    // Above everything else; several lie one above the other.
    virtual void showDialog(MessageBox box) = 0;
};

inline constinit Module<ConnectionNotices> Notices;

enum class LoginFrom { Start, Game };

struct Account {
    std::string openid, act, pwd;
};

// The login screen and its windows.
class LoginScreens {
public:
    virtual ~LoginScreens() = default;

    // A fresh login screen in place of one that is open.
    virtual void open(LoginFrom from) = 0;
    virtual void close() = 0;
    virtual bool opened() const = 0;

    // Asks for the name of a new role. The function may be called again after the name was refused.
    virtual void createRole(std::function<void(const std::string& name)> chosen) = 0;
    virtual void handleInvalidName(int code) = 0;
    virtual void closeRoleWindow() = 0;
    // The servers are closed for a while; the notice says more.
    virtual void showStopServeView(const std::string& notice) = 0;

    // Asks for the name and password of an account, and logs in with it.
    virtual void openAccountWindow(std::function<void(const LoginAnswer&)> changed) = 0;
    // Asks for a new account, and binds it to this identity or to a new one.
    enum class Bind { ThisIdentity, NewIdentity };
    virtual void openRegisterWindow(Bind bind, const std::string& openid,
                                    std::function<void(const Account&)> registered) = 0;
};

inline constinit Module<LoginScreens> Login;

}  // namespace korvalt
