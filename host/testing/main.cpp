// The main function of every test program. A fault that a test doesn't expect fails that test.
#include <gmock/gmock.h>

#include <cstdlib>

#include "host/Log.h"

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    // Tests open no window and make no sound, wherever they run. They live where the clocks are changed in
    // spring and autumn, since not each day there has 24 hours.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 0);
    const host::LogWriter write = host::setLogWriter({});
    host::setLogWriter([write](host::LogKind kind, const std::string& line) {
        write(kind, line);
        if (kind == host::LogKind::Fault) ADD_FAILURE() << line;
    });
    return RUN_ALL_TESTS();
}
