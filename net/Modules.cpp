/*
 * Creates the net modules in a fixed order and moves the HTTP getter and the socket maker into the
 * two that reach servers, LoginServer and Transport.
 */
#include "net/Modules.h"

#include "net/ConnectServerManager.h"
#include "net/ErrorCodeManager.h"
#include "net/GameMain.h"
#include "net/IODefines.h"
#include "net/LoginData.h"
#include "net/PlatformManager.h"
#include "net/PlatformUtils.h"
#include "net/RequestManager.h"
#include "net/ServerData.h"
#include "net/Transport.h"
#include "net/statisticsManager.h"

namespace korvalt {

void makeNetModules(Modules& modules, NetworkDoors doors) {
    modules.make(IODefines);
    modules.make(ServerData);
    // The doors were taken by value, so moving their members out leaves the caller's own copy as
    // it was.
    modules.make(LoginServer, std::move(doors.get));
    modules.make(Transport, std::move(doors.socket));
    modules.make(LoginData);
    modules.make(PlatformUtils);
    modules.make(statisticsManager);
    modules.make(RequestManager);
    modules.make(ErrorCodeManager);
    modules.make(PlatformManager);
    modules.make(ConnectServerManager, modules);
    modules.make(GameMain);
}

}  // namespace korvalt
