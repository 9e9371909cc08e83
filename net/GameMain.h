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
    void restoreOriginal() { awaited_ = 0; }

private:
    void initHandler(const pb::SseAuthState& answer);
    void enter(const pb::SseAuthState& answer);
    void refuse(const pb::SseAuthState& answer);

    // Without these the player would see an empty kingdom. They come in any order.
    enum { City = 1, Stores = 2 };
    void told(int part);

    int awaited_ = 0;
};

inline constinit Module<ConnectionHub> GameMain;

}  // namespace korvalt
