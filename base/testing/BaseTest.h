#pragma once

#include <gtest/gtest.h>

#include "base/Modules.h"
#include "host/Clock.h"
#include "host/testing/TestFolders.h"

namespace korvalt {

// Fresh modules of this folder, an empty writable folder, and a clock that the test moves. A test that needs
// the config tables calls DBCManager->loadAll().
class BaseTest : public testing::Test {
protected:
    BaseTest() { makeBaseModules(modules); }

    host::TestFolders folders;
    host::ManualClock clock;
    Modules modules;
};

}  // namespace korvalt
