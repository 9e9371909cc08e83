#pragma once

#include <functional>
#include <string>

#include "base/Module.h"
#include "base/Watcher.h"
#include "host/Http.h"
#include "net/Login.h"

namespace korvalt {

class LoginAnswer;

// The road from the login screen into the game and back, also when the connection breaks.
class ConnectionControl : Watcher {
public:
    // The modules that return to their first state with each login.
    explicit ConnectionControl(Modules& modules);

    // Ends the connection and opens the login screen.
    void login();
    // The same, and the player leaves the account too.
    void relogin();

    // Enters a region: asks the login server for the role there, which the player may have to name first, and
    // goes on to its game server.
    void connectLoginServer(const std::string& openid, int region);
    // The same from within the game. The player stays in his city until he has a role there.
    void changeRegion(int region);
    // Connects again when the game returns from a long stay in the background.
    void comeBack();

    // Straight to the developers' own game server.
    void connectAsDeveloper(const std::string& openid, int region);
    // The game server has let the player in.
    void takeEntry();
    // The game server has sent the city and the resources, so the player can see them.
    void stateTold();

    // The connection is lost: "socketClose", "socketError", or "timeout" when the server has gone silent.
    void reconnect(const std::string& reason);

    // Logs in with the name and password of an account. Letting go of the subscription cancels that.
    [[nodiscard]] Subscription changeAccount(const std::string& account, const std::string& password,
                                             std::function<void(const LoginAnswer&)> answered);

private:
    struct Role {
        std::string openid;
        int region;
        bool isNew = false;
    };

    void closeWindows();
    void restoreOriginal();

    void askForRole(const Role& role, host::Query more = {});
    void takeRole(const Role& role, const LoginAnswer& answer);
    void refuseRole(const Role& role, const LoginAnswer& answer);
    void createRole(Role role);
    // Leaves the player's city, to enter that of another role.
    void leaveCity();
    void connectGameServer();

    void reconnectSilently();
    void tryAgain();
    void reached();
    void waitForEntry();
    void wait(double milliseconds);
    void giveUpWaiting();
    void giveUp();

    Modules& modules_;
    enum class Entry { None, LoginScreen, Game } entry_ = Entry::None;
    bool lost_ = false;    // until the player sees the city again
    bool broken_ = false;  // it broke by itself; the player is told when it is back
    Subscription roleRequest_, connecting_;
    double roleAsked_ = 0;  // when, in milliseconds
    Subscription waiting_;  // the time to reconnect in, before the player is asked
    bool reached_ = false;  // whether the server was reached since that wait began
};

inline constinit Module<ConnectionControl> ConnectServerManager;

}  // namespace korvalt
