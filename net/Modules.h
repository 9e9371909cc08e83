#pragma once

#include "base/Module.h"
#include "net/LoginServer.h"
#include "net/Socket.h"

namespace korvalt {

// The ways out of this device; tests put a scripted server there.
struct NetworkDoors {
    SocketMaker socket;
    LoginRequests::Get get = host::httpGet;
};

// Makes the connection and all that belongs to it. What it shows is up to Notices and Login, which must be
// made before anything happens.
void makeNetModules(Modules& modules, NetworkDoors doors);

}  // namespace korvalt
