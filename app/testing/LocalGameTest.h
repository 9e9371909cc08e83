#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "app/Game.h"
#include "app/Road.h"
#include "base/Config.h"
#include "base/Dates.h"
#include "game/activity/ActivitiesManager.h"
#include "host/Settings.h"
#include "host/testing/TestFolders.h"
#include "net/Events.h"
#include "net/PlatformManager.h"
#include "net/ServerData.h"
#include "server/World.h"
#include "server/testing/LocalServer.h"

namespace korvalt {

// The whole game, from the logo on, and a server of its own. The player has been through the guide, unless
// the test is about that.
class LocalGameTest : public testing::Test {
protected:
    explicit LocalGameTest(host::ScreenSize screen = {640, 960}, bool guided = false)
        : server(folders_.writable + "/packs", guided),
          game_(start(folders_, screen)),
          road("_" + std::to_string(screen.width)) {}

    void TearDown() override {
        if (HasFailure()) road.picture("failed");
    }

    // Goes on with another device, which has never seen the game. The first one is switched off.
    void takeAnotherDevice() {
        game_.reset();
        game_ = start(otherFolders_, *host::settings().size);
    }

    void startAgain() {
        game_.reset();
        game_ = start(folders_, *host::settings().size);
    }

    // The server's time follows that of the player.
    void timePasses() {
        engine::stage().root().every(
            [this] {
                if (server.runs()) server->pass(1);
            },
            1);
    }

    // The server's time alone passes, until it is the lord's tomorrow.
    void passDay(const std::string& lord) {
        const int now = server->player(lord).now();
        server->pass(static_cast<int>(daysLater(now, 1)) - now);
    }

    // Waits until the player is in the game once more since the last call. A server with a busy disk may need
    // seconds, in which much more time passes in the game.
    bool entersAgain(float most = 40) {
        const bool entered =
            pilot.until([&] { return entries > seenEntries_ && !pilot.sees("sceneloading"); }, most);
        seenEntries_ = entries;
        pilot.wait(0.5f);  // until all boxes have closed
        return entered;
    }

    // Opens the region so many days before the lord's today. From then on activities count their days, for
    // client and server.
    void openRegion(const std::string& lord, int daysAgo) {
        std::vector<ServerCountry> servers = PlatformManager->currentPlatform().getServerList();
        std::string& opened = servers[0].list[0].openTime;
        server->change(lord, [&](const server::Player& player) {
            opened = dateAndTime(daysLater(player.now(), -daysAgo)).substr(0, 10);
            server::world().open(parseTime(opened));
        });
        ServerData->setServerList(servers);
    }

private:
    std::unique_ptr<Game> start(const host::TestFolders& folders, host::ScreenSize screen) {
        host::Settings& settings = host::settings();
        settings.loginUrl = settings.downloadUrl = server.address();
        settings.data = "build/assets";
        settings.home = folders.writable;
        settings.headless = true;
        settings.size = screen;
        auto game = std::make_unique<Game>();
        Config->dispather
            .watch(entryGameOk,
                   [this] {
                       ++entries;
                       markSeenToday(ActivityManager::dailyNews);  // no test has to close them
                   })
            .keepForever();
        return game;
    }

    const host::TestFolders otherFolders_;

protected:
    const host::TestFolders folders_;
    server::LocalServer server;
    int entries = 0;

private:
    std::unique_ptr<Game> game_;
    int seenEntries_ = 1;

protected:
    Road road;
    engine::Pilot& pilot = road.pilot;
};

}  // namespace korvalt
