#pragma once

#include "base/DBCManager.h"
#include "base/testing/BaseTest.h"
#include "net/Transport.h"
#include "net/testing/FakeServer.h"
#include "state/Modules.h"

namespace korvalt {

// A fresh player with the shipped tables, connected to a server whose messages the test writes:
// server.send(message).
class StateTest : public BaseTest {
protected:
    StateTest() {
        DBCManager->loadAll();
        modules.make(Transport, server.sockets());
        makeStateModules(modules);
        Transport->Connect("localhost", "1", "a");
        server.open();
    }

    FakeServer server;
};

}  // namespace korvalt
