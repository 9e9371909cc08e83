#include "game/Modules.h"

#include "game/Announcer.h"
#include "game/login/LoginFlow.h"
#include "game/login/ServerData.h"

namespace korvalt {

void makeGameModules(Modules& modules) {
    modules.make(ServerData);
    modules.make<LoginFlow>(Login);
    modules.make(Announcer);
}

}  // namespace korvalt
