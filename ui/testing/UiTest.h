#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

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

}  // namespace korvalt
