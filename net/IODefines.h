#pragma once

#include <string>

#include "base/Module.h"

namespace korvalt {

// Who is logged in, and where. The id of the player on that game server is Config->uid().
struct LoginValues {
    std::string openid;  // the account, as the login server knows it
    int region = 1;      // the game server's number
    std::string server, port;
    std::string secret;                     // lets the player into the game server
    std::string mid;                        // the device's id, where the app store gives it one
    std::string scriptVersion = "0.0.0.0";  // of the packs in use

    // Developers may enter as another player: the id and secret that they type replace those of the login.
    struct SuperUser {
        bool mark = false;
        std::string uid, secret;
    } superUser;
    // Whether an account is the developers' own, as the settings name it.
    static bool isSuperUser(const std::string& account, const std::string& password);
};

inline constinit Module<LoginValues> IODefines;

}  // namespace korvalt
