#pragma once

#include "base/DBCManager.h"
#include "game/Modules.h"
#include "net/Transport.h"
#include "net/testing/FakeServer.h"
#include "state/Modules.h"
#include "ui/testing/UiTest.h"

namespace korvalt {

// A game without a screen whose server the test plays: server.send(message).
class GameTest : public UiTest {
protected:
    explicit GameTest(engine::StageSettings settings = {}) : UiTest(settings) {
        DBCManager->loadAll();
        modules.make(Transport, server.sockets());
        makeStateModules(modules);
        makeGameModules(modules);
        Transport->Connect("localhost", "1", "a");
        server.open();
    }

    FakeServer server;
};

}  // namespace korvalt
