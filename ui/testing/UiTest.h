#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

#include "base/Modules.h"
#include "engine/Pilot.h"
#include "host/Files.h"
#include "host/testing/TestFolders.h"
#include "ui/DialogManager.h"
#include "ui/Modules.h"

namespace korvalt {

// A fresh game without a screen, with all that ships: for tests of windows and of what windows are made of.
class UiTest : public testing::Test {
protected:
    explicit UiTest(engine::StageSettings settings = {}) : pilot(settings) {
        makeBaseModules(modules);
        makeUiModules(modules);
    }

    host::TestFolders folders{"build/assets"};
    engine::Pilot pilot;
    Modules modules;
};

// The smallest, the tallest and the widest screen, for what has to look right on all of them:
//     INSTANTIATE_TEST_SUITE_P(Screens, HarbourTest, allScreens(), screenName);
inline auto allScreens() {
    using engine::StageSettings;
    return testing::Values(StageSettings{.width = 640, .height = 960},
                           StageSettings{.width = 720, .height = 1600},
                           StageSettings{.width = 1536, .height = 2048});
}
inline std::string screenName(const testing::TestParamInfo<engine::StageSettings>& info) {
    return "Width" + std::to_string(info.param.width);
}

}  // namespace korvalt
