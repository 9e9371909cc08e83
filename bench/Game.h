#pragma once

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Modules.h"
#include "engine/Stage.h"
#include "game/Modules.h"
#include "host/testing/TestFolders.h"
#include "net/Events.h"
#include "net/IODefines.h"
#include "net/ServerData.h"
#include "net/Transport.h"
#include "net/testing/FakeServer.h"
#include "protocol/session.pb.h"
#include "state/Modules.h"
#include "ui/Modules.h"

namespace korvalt {
namespace {  // the program itself has a Game, too

// The client without a screen, just let in by a server that the measurement plays.
struct Game {
    explicit Game(engine::StageSettings settings = {.headless = true}) : stage(std::move(settings)) {
        makeBaseModules(modules);
        makeUiModules(modules);
        DBCManager->loadAll();
        modules.make(IODefines);
        modules.make(ServerData);
        modules.make(Transport, server.sockets());
        makeStateModules(modules);
        makeGameModules(modules);
        Transport->Connect("localhost", "1", "a");
        server.open();
        Config->dispather.send(stateComing);
        pb::SseInit told;
        told.set_guidecomplete(true);
        server.send(told);
    }

    host::TestFolders folders{"build/assets"};
    engine::Stage stage;
    Modules modules;
    FakeServer server;
};

}  // namespace
}  // namespace korvalt
