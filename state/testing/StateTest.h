#pragma once

#include "base/DBCManager.h"
#include "base/testing/BaseTest.h"
#include "engine/Stage.h"
#include "net/IODefines.h"
#include "net/ServerData.h"
#include "net/Transport.h"
#include "net/testing/FakeServer.h"
#include "state/Modules.h"

namespace korvalt {

// A fresh player with the shipped tables, connected to a server whose messages the test writes:
// server.send(message). With UiTest as its base it also has a screen.
template <class Base>
class ConnectedTest : public Base {
protected:
    template <class... Args>
    explicit ConnectedTest(Args&&... args) : Base(std::forward<Args>(args)...) {
        DBCManager->loadAll();
        this->modules.make(IODefines);
        this->modules.make(ServerData);
        this->modules.make(Transport, server.sockets());
        makeStateModules(this->modules);
        Transport->Connect("localhost", "1", "a");
        server.open();
    }

    FakeServer server;
};

// Requests wait for their answers, so these tests need a stage, on which time passes in steps.
struct SteppedTest : BaseTest {
    engine::Stage stage{{.headless = true}};
};
using StateTest = ConnectedTest<SteppedTest>;

}  // namespace korvalt
