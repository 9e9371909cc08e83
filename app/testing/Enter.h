#pragma once

#include "app/testing/OtherWindows.h"
#include "base/DBCManager.h"
#include "engine/Pilot.h"
#include "host/Settings.h"
#include "net/PlatformManager.h"
#include "net/ServerData.h"
#include "net/Transport.h"
#include "server/testing/Client.h"
#include "server/testing/LocalServer.h"
#include "state/CityData.h"

namespace korvalt {

// Lets a new lord come in, behind the login screens, and opens the way to all windows. The modules are there
// already. The function changes the lord at once.
inline void enter(engine::Pilot& pilot, server::LocalServer& server, void (*change)(server::Player&)) {
    addOtherWindows(*Windows);
    host::setDebugFlag(false);
    host::settings().loginUrl = server.address();
    DBCManager->loadAll();
    PlatformManager->init("");
    ServerData->setServerList(PlatformManager->currentPlatform().getServerList());
    server::Client login(server.address());
    login.logIn("Ann");
    Transport->Connect("127.0.0.1", server.port(), login.authentication);
    server->change("Ann", change);
    const int castle = server->player("Ann").city().construction(0).level();
    EXPECT_TRUE(pilot.until([=] { return CityData->level(Building::Castle) == castle; }));
}

}  // namespace korvalt
