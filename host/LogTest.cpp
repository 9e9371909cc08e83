/*
 * Checks the text forms of log values and the debug flag, then the clock functions, with real time
 * and with a clock set by hand.
 */
#include "host/Log.h"

#include "host/Clock.h"
#include "host/testing/LogCapture.h"

#include <gmock/gmock.h>

namespace host {

using testing::ElementsAre;

TEST(Log, JoinsTheTextFormsAndKeepsQuietWithoutTheFlag) {
    LogCapture log;
    host::log("a", 1, true);
    host::log(0.1, -3.0, 1e21, std::string("b"), std::string_view("c"), static_cast<const char*>(nullptr));
    setDebugFlag(false);
    host::log("unseen");
    // The flag is still off, yet a warning is written.
    warn("region_list.txt is empty, ", 3, " regions stay");
    setDebugFlag(true);
    EXPECT_THAT(log.lines,
                ElementsAre("a,1,true", "0.1,-3,1e+21,b,c,nil", "region_list.txt is empty, 3 regions stay"));
}

TEST(Clock, KeepsElapsedTimeApartFromTheWallClock) {
    const double before = getTimer();
    EXPECT_GE(getTimer(), before);
    EXPECT_GT(getTime(), 1'600'000'000);
    EXPECT_EQ(getTimeMS() % 1000, 0);

    ManualClock clock(1000);
    // 1999.5 ms after second 1000 is 1001.9995, of which getTime() gives the whole seconds, 1001.
    clock.advance(1999.5);
    EXPECT_EQ(getTimer(), 1999.5);
    EXPECT_EQ(getTime(), 1001);
    // Only the wall clock jumps; elapsed time stays at 1999.5.
    clock.setTime(50);  // the player turns the device's clock back
    EXPECT_EQ(getTimer(), 1999.5);
    EXPECT_EQ(getTimeMS(), 50'000);
}

}  // namespace host
