/*
 * Runs the client from its login on, with fakes in place of the login server and the game server.
 * The constructor already starts the login, so a test goes on with identify() to answer it and
 * with enter() to get into the game.
 */
#pragma once

#include <memory>
#include <string>

#include "game/Modules.h"
#include "host/Settings.h"
#include "net/ConnectServerManager.h"
#include "net/PlatformManager.h"
#include "net/ServerData.h"
#include "net/testing/NetTest.h"
#include "state/Modules.h"

namespace korvalt {

// The login screen of a build. The test plays both the login server and the game server.
class LoginScreenTest : public UiTest {
protected:
    // The order matters: the platform must be initialised before it is asked for its server list,
    // and the list is set before the login starts. The fakes are members, so they exist when this
    // body hands them to the net modules.
    explicit LoginScreenTest(engine::StageSettings settings = {}, const std::string& store = "",
                             std::unique_ptr<PlatformBase> adapter = nullptr)
        : UiTest(settings) {
        makeNetModules(modules, {.socket = server.sockets(), .get = loginServer.get()});
        makeStateModules(modules);
        makeGameModules(modules);
        PlatformManager->init(store, std::move(adapter));
        ServerData->setServerList(PlatformManager->currentPlatform().getServerList());
        ConnectServerManager->login();
    }
    // These settings outlive the test, so the taps would otherwise be left for the next one.
    ~LoginScreenTest() override { host::settings().developerTaps.clear(); }

    void identify(const std::string& identity) {
        pilot.wait(2.1f);
        EXPECT_TRUE(loginServer.answer(identity));
    }
    void tap(const char* button) {
        pilot.tap(button);
        pilot.wait(0.5f);
    }
    // Enters the game. The first time, this also waits for the film.
    void enter() {
        tap("TextButton_jinru");
        pilot.wait(0.7f);
    }
    // The two passwords are equal by default; a test passes another third argument to make them
    // differ.
    void typeAccount(const char* name, const char* password = "pw", const char* again = "pw") {
        const View window(pilot.get<Widget>("denglu_zhuce_1"));
        window.text("imgAccountInput", name);
        window.text("imgPwdInput", password);
        window.text("imgPwdInput2", again);
        tap("TextButton_quedin");
    }
    std::string textOf(const char* widget) { return View(pilot.get<Widget>(widget)).textOf(""); }

    FakeServer server;
    FakeLoginServer loginServer;
};

}  // namespace korvalt
