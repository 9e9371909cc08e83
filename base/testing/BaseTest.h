#pragma once

#include <gtest/gtest.h>

#include "base/Modules.h"
#include "host/Clock.h"
#include "host/testing/TestFolders.h"

namespace korvalt {

// A fresh set of this folder's modules, an empty writable folder, and time that passes by hand. Who needs the
// config tables calls DBCManager->loadAll().
class BaseTest : public testing::Test {
protected:
    BaseTest() { makeBaseModules(modules); }

    host::TestFolders folders;
    host::ManualClock clock;
    Modules modules;
};

}  // namespace korvalt
