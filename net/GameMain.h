#pragma once

#include "base/Module.h"
#include "base/Watcher.h"

namespace pb {
class SseAuthState;
}

namespace korvalt {

// Opens each connection to the game server, and leads the player in once the server agrees.
class ConnectionHub : Watcher {
public:
    ConnectionHub();

    // To the server that IODefines names.
    void initServer();
    void restoreOriginal() { loginScreenPending_ = false; }

private:
    void initHandler(const pb::SseAuthState& answer);
    void enter(const pb::SseAuthState& answer);
    void refuse(const pb::SseAuthState& answer);

    bool loginScreenPending_ = false;  // it closes when the first of the player's state is there
};

inline constinit Module<ConnectionHub> GameMain;

}  // namespace korvalt
