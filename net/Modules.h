#pragma once

#include "base/Module.h"
#include "net/LoginServer.h"
#include "net/Socket.h"

namespace korvalt {

// The ways out of this device; tests put a scripted server there.
struct NetworkDoors {
    SocketMaker socket = webSocket;
    LoginRequests::Get get = host::httpGet;
};

// Makes the connection and all that belongs to it. Login must be made too, before anything happens.
void makeNetModules(Modules& modules, NetworkDoors doors = {});

}  // namespace korvalt
