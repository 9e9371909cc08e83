// The main function of every test program. A fault that a test doesn't expect fails that test.
#include <gmock/gmock.h>

#include <cstdlib>

#include "host/Log.h"

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    // Tests open no window and make no sound, wherever they run.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const host::LogWriter write = host::setLogWriter({});
    host::setLogWriter([write](host::LogKind kind, const std::string& line) {
        write(kind, line);
        if (kind == host::LogKind::Fault) ADD_FAILURE() << line;
    });
    return RUN_ALL_TESTS();
}
