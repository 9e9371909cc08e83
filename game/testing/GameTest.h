#pragma once

#include "game/Modules.h"
#include "net/PlatformManager.h"
#include "state/testing/StateTest.h"
#include "ui/testing/UiTest.h"

namespace korvalt {

// A game without a screen whose server the test plays: server.send(message).
class GameTest : public ConnectedTest<UiTest> {
protected:
    explicit GameTest(engine::StageSettings settings = {}) : ConnectedTest(settings) {
        modules.make(PlatformManager);
        PlatformManager->init("");
        makeGameModules(modules);
    }
};

}  // namespace korvalt
