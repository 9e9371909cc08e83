#pragma once

#include "base/Module.h"
#include "net/LoginServer.h"
#include "net/Socket.h"

namespace korvalt {

// How the game reaches its servers. Tests put scripted servers in their place.
struct NetworkDoors {
    SocketMaker socket = webSocket;
    LoginRequests::Get get = host::httpGet;
};

// Makes the connection and all that belongs to it. The module Login must be made as well before they are
// used.
void makeNetModules(Modules& modules, NetworkDoors doors = {});

}  // namespace korvalt
