#include "base/LocalStore.h"
#include "game/Modules.h"
#include "game/login/SelectLanguageWindow.h"
#include "game/login/ServerData.h"
#include "net/ConnectServerManager.h"
#include "net/PlatformManager.h"
#include "net/testing/NetTest.h"
#include "state/Modules.h"

namespace korvalt {
namespace {

class LoginScreenTest : public UiTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    LoginScreenTest() : UiTest(GetParam()) {
        makeNetModules(modules, {.socket = server.sockets(), .get = loginServer.get()});
        makeStateModules(modules);
        makeGameModules(modules);
        PlatformManager->init("");
        ServerData->setServerList(PlatformManager->currentPlatform().getServerList());
        ConnectServerManager->login();
    }
    void known(const std::string& identity = R"({"ret":0,"openid":"guest","latest":2})") {
        pilot.wait(2.1f);
        loginServer.answer(identity);
    }
    void picture(const std::string& name) {
        pilot.wait(0.5f);
        pilot.picture("login_" + name + "_" + std::to_string(GetParam().width));
    }

    FakeServer server;
    FakeLoginServer loginServer;
};

TEST_P(LoginScreenTest, Gallery) {
    known();
    pilot.tap("TextButton_xuanze");
    picture("regions");
    pilot.tap("Button_guanbi");
    pilot.wait(0.5f);
    pilot.tap("TextButton_denglu");
    picture("account");
    pilot.tap("btnClose");
    pilot.wait(0.5f);
    pilot.tap("TextButton_zhuce");
    picture("register");
    pilot.tap("TextButton_quxiao");
    pilot.wait(0.5f);
    open<SelectLanguageWindow>();
    picture("language");
}

INSTANTIATE_TEST_SUITE_P(Screens, LoginScreenTest,
                         testing::Values(engine::StageSettings{.width = 640, .height = 960},
                                         engine::StageSettings{.width = 720, .height = 1600},
                                         engine::StageSettings{.width = 1536, .height = 2048}),
                         [](const auto& screen) { return "Wide" + std::to_string(screen.param.width); });

}  // namespace
}  // namespace korvalt
