// The main function of every test program. A fault that a test doesn't expect fails that test.
#include <gmock/gmock.h>

#include "host/Log.h"

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    const host::LogWriter write = host::setLogWriter({});
    host::setLogWriter([write](host::LogKind kind, const std::string& line) {
        write(kind, line);
        if (kind == host::LogKind::Fault) ADD_FAILURE() << line;
    });
    return RUN_ALL_TESTS();
}
