#pragma once

#include "app/Modules.h"
#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/ServerTimeData.h"
#include "engine/Stage.h"
#include "host/Log.h"
#include "host/testing/TestFolders.h"
#include "net/Events.h"
#include "net/PlatformManager.h"
#include "net/Transport.h"
#include "net/testing/FakeServer.h"
#include "protocol/reward.pb.h"
#include "protocol/session.pb.h"

namespace korvalt {
namespace {  // the program itself has a Game, too

// The client without a screen. The measurement plays the server, which has just let it in.
struct Game {
    explicit Game(engine::StageSettings settings = {.headless = true}) : stage(std::move(settings)) {
        host::setDebugFlag(false);  // a line for each message would take longer than the message
        makeModules(modules, {.socket = server.sockets()});
        DBCManager->loadAll();
        PlatformManager->init("");
        Transport->Connect("localhost", "1", "a");
        server.open();
        Config->dispather.send(stateComing);
        pb::SseInit told;
        told.set_guidecomplete(true);
        server.send(told);
    }

    // The player takes his daily gift. Until then a light runs around its button, and the screen never rests.
    void takeGift() {
        pb::SseLottery taken;
        taken.set_lastdailyrewarddate(ServerTimeData->dateNow());
        taken.set_lastfreelotterydate(ServerTimeData->dateNow());
        server.send(taken);
    }

    host::TestFolders folders;
    engine::Stage stage;
    Modules modules;
    FakeServer server;
};

}  // namespace
}  // namespace korvalt
