#include "game/Modules.h"

#include "game/Announcer.h"
#include "game/city/CityScene.h"
#include "game/login/LoginFlow.h"
#include "game/login/ServerData.h"
#include "game/main/MainScreen.h"
#include "game/main/Notices.h"

namespace korvalt {

void makeGameModules(Modules& modules) {
    modules.make(ServerData);
    modules.make<LoginFlow>(Login);
    modules.make(Announcer);
    modules.make(Notices);
    modules.make(Ui).addScene<CityScene>(SceneKind::City);
}

}  // namespace korvalt
