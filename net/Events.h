#pragma once

#include <string>

#include "base/Observer.h"

// What happens to the connection and the login, on Config->dispather.
namespace korvalt {

// Phase 1: the login server refused the role. Phase 2: the game server let the player in, or didn't.
struct LoginResult {
    int phase;
    bool pass;
};
inline constexpr Event<LoginResult> loginResult{"login"};
// The connection broke. Windows and the player's state stay until the server tells it anew.
inline constexpr Event<> disconnected{"disconnect"};
// Another login begins: the modules have returned to their first state.
inline constexpr Event<> forgotten{"restore_original"};

// The login server is asked for the player's role.
inline constexpr Event<> loginServerBegin{"connect_login_server_begin"};
// A connection to the game server is being made.
inline constexpr Event<> connecting{"connect"};
// The game server let the player in.
inline constexpr Event<> entryGameOk{"entry_game_ok"};
// After that: the player's state will arrive now, so the main screen and the mailbox must be there.
inline constexpr Event<> stateComing{"state_coming"};

}  // namespace korvalt
