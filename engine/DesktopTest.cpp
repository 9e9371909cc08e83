/*
 * Checks fitWindow() against a table of screens, from a netbook to more than 4K, with both growing
 * and fixed window sizes.
 */
#include "engine/Desktop.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(DesktopTest, WindowsFitTheScreen) {
    constexpr host::ScreenSize usual{640, 960};
    const struct {
        const char* what;
        host::ScreenSize wanted;
        bool grows;
        int screenHeight;
        host::ScreenSize free;
        host::ScreenSize size;
    } cases[] = {
        {"a usual screen", usual, true, 1080, {1920, 1033}, usual},
        {"a laptop", usual, true, 768, {1366, 720}, {440, 660}},
        {"a netbook", usual, true, 600, {1024, 570}, {340, 510}},
        {"a large one", usual, true, 1440, {2560, 1400}, {853, 1280}},
        {"4K", usual, true, 2160, {3840, 2100}, {1280, 1920}},
        {"a larger one", usual, true, 4320, {7680, 4200}, {1280, 1920}},
        {"an upright one", usual, true, 1920, {1080, 1880}, {1020, 1530}},
        {"a named size that fits", {320, 900}, false, 2160, {3840, 2100}, {320, 900}},
        {"one that doesn't", {720, 1600}, false, 900, {1600, 860}, {360, 800}},
    };
    // The expected sizes keep the shape of the wanted one, and those that shrink leave 60 units to
    // the frame: the laptop has 720 - 60 = 660 in height, so 660 * 640 / 960 = 440 in width. A
    // screen of 1440 gives 1440 / 1080 times the usual size, 853 by 1280.
    for (const auto& [what, wanted, grows, screenHeight, free, size] : cases) {
        const host::ScreenSize fitting = fitWindow(wanted, grows, screenHeight, free);
        EXPECT_EQ(fitting.width, size.width) << what;
        EXPECT_EQ(fitting.height, size.height) << what;
    }
}

}  // namespace
}  // namespace engine
